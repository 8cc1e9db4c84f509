"""A window of WebKitGTK, Safari's engine, that obeys requests: POST /go, /js, /lose-network, /end. Started by webkit.ts."""
import json
import os
import signal
import sys
import threading
from http.server import BaseHTTPRequestHandler, ThreadingHTTPServer

import gi

gi.require_version("Gtk", "3.0")
gi.require_version("WebKit2", "4.1")
from gi.repository import GLib, Gtk, WebKit2  # noqa: E402

options = json.loads(sys.argv[1])
# Safari has these; here they wait behind switches.
wanted = {"FileSystem", "FileSystemWritableStream", "StorageAPI", "StorageAPIEstimate", "AccessHandle"}

if options["isPrivate"]:
    context = WebKit2.WebContext.new_ephemeral()
else:
    folder = options["home"]
    data = WebKit2.WebsiteDataManager(base_data_directory=f"{folder}/data", base_cache_directory=f"{folder}/cache")
    context = WebKit2.WebContext.new_with_website_data_manager(data)
context.set_preferred_languages([options["language"]])
settings = WebKit2.Settings()
settings.set_enable_write_console_messages_to_stdout(True)
features = WebKit2.Settings.get_all_features()
for i in range(features.get_length()):
    if features.get(i).get_identifier() in wanted:
        settings.set_feature_enabled(features.get(i), True)


def choose_file(_, request):
    request.select_files([options["photo"]])
    return True


def refuse(_, request):
    request.deny()
    return True


view = WebKit2.WebView.new_with_context(context)
view.set_settings(settings)
view.get_user_content_manager().add_script(
    WebKit2.UserScript.new(
        options["firstScript"],
        WebKit2.UserContentInjectedFrames.TOP_FRAME,
        WebKit2.UserScriptInjectionTime.START,
        None,
        None,
    )
)
view.connect("run-file-chooser", choose_file)
view.connect("permission-request", refuse)
window = Gtk.Window()
window.set_decorated(False)
window.set_default_size(options["width"], options["height"])
window.add(view)
window.show_all()
window.move(0, 0)


def in_window(work):
    """Requests come on threads of their own; WebKit has only one."""
    done, answers = threading.Event(), []

    def answer(text):
        answers.append(text)
        done.set()

    GLib.idle_add(lambda: work(answer) and False)
    done.wait(60)
    return answers[0] if answers else json.dumps({"error": "no answer in 60 s"})


def go(address):
    """Answers once the page before it has gone."""

    def work(answer):
        def change(_, event):
            if event in (WebKit2.LoadEvent.COMMITTED, WebKit2.LoadEvent.FINISHED):
                view.disconnect(following)
                answer("")

        following = view.connect("load-changed", change)
        view.load_uri(address)

    return in_window(work)


def js(body):
    """The page gives its answer as a text of JSON."""

    def work(answer):
        def finished(_, result):
            try:
                answer(view.call_async_javascript_function_finish(result).to_string())
            except GLib.Error as error:
                answer(json.dumps({"error": error.message}))

        view.call_async_javascript_function(body, -1, None, None, None, None, finished)

    return in_window(work)


def parent_of(process):
    with open(f"/proc/{process}/stat") as stat:
        return int(stat.read().rpartition(")")[2].split()[1])


def lose_network(_):
    """Ends this window's network process, which also holds what its pages have stored."""
    for process in filter(str.isdigit, os.listdir("/proc")):
        try:
            with open(f"/proc/{process}/comm") as comm:
                is_network = comm.read().startswith("WebKitNetwork")
            if is_network and parent_of(process) == os.getpid():
                os.kill(int(process), signal.SIGKILL)
        except OSError:
            pass
    return ""


def end(_):
    GLib.idle_add(Gtk.main_quit)
    return ""


class Handler(BaseHTTPRequestHandler):
    def do_POST(self):
        body = self.rfile.read(int(self.headers.get("content-length", 0))).decode()
        answers = {"/go": go, "/js": js, "/lose-network": lose_network, "/end": end}
        answer = answers[self.path](body).encode()
        self.send_response(200)
        self.send_header("content-length", str(len(answer)))
        self.end_headers()
        self.wfile.write(answer)

    def log_message(self, *_):
        pass


def end_with_starter():
    """Whoever started this holds its input open, and may be stopped at any moment."""
    sys.stdin.read()
    end(None)


server = ThreadingHTTPServer(("127.0.0.1", 0), Handler)
for work in (server.serve_forever, end_with_starter):
    threading.Thread(target=work, daemon=True).start()
print(f"PORT {server.server_port}", flush=True)
Gtk.main()
