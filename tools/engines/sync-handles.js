// Runs first in each worker. WebKitGTK lacks the synchronous file handles that Safari has: here they
// work on a copy in memory, which goes to the file soon after.
{
  // The tail of each file's queue of writes, by file name. A move waits for it, so that the file
  // holds its bytes before it goes elsewhere.
  const writing = new Map();
  const { move } = FileSystemFileHandle.prototype;
  const viewOf = (data) =>
    data instanceof ArrayBuffer
      ? new Uint8Array(data)
      : new Uint8Array(data.buffer, data.byteOffset, data.byteLength);

  FileSystemFileHandle.prototype.move = async function (...target) {
    await writing.get(this.name);
    return move.apply(this, target);
  };

  FileSystemFileHandle.prototype.createSyncAccessHandle = async function () {
    let bytes = new Uint8Array(await (await this.getFile()).arrayBuffer());
    let size = bytes.length;
    let cursor = 0;
    let isChanged = false;

    const grow = (wanted) => {
      // The length of `bytes` is the room there is, not the file's size: with 4096 full and 4097
      // wanted it becomes 8192, so that small writes seldom copy everything.
      if (wanted <= bytes.length) return;
      const larger = new Uint8Array(Math.max(wanted, bytes.length * 2, 4096));
      larger.set(bytes.subarray(0, size));
      bytes = larger;
    };
    const write = async () => {
      // Cleared before the first wait, so that a change made while the stream is open queues
      // another pass.
      isChanged = false;
      const stream = await this.createWritable();
      await stream.write(bytes.slice(0, size));
      await stream.close();
    };
    const writeSoon = () => {
      if (isChanged) return;
      isChanged = true;
      const before = writing.get(this.name) ?? Promise.resolve();
      writing.set(this.name, before.then(write));
    };

    return {
      read(into, { at = cursor } = {}) {
        const target = viewOf(into);
        // With 10 bytes in the file, 5 wanted at 8 give 2, and 5 wanted at 12 give 0 rather than a
        // negative count.
        const count = Math.max(0, Math.min(target.length, size - at));
        target.set(bytes.subarray(at, at + count));
        cursor = at + count;
        return count;
      },
      write(from, { at = cursor } = {}) {
        const source = viewOf(from);
        const end = at + source.length;
        grow(end);
        // What truncate cut off still lies in the buffer. Writing at 5 into a file of 3 bytes
        // clears bytes 3 and 4, or old data would show there.
        if (at > size) bytes.fill(0, size, at);
        bytes.set(source, at);
        size = Math.max(size, end);
        cursor = end;
        writeSoon();
        return source.length;
      },
      truncate(wanted) {
        grow(wanted);
        if (wanted > size) bytes.fill(0, size, wanted);
        size = wanted;
        writeSoon();
      },
      getSize: () => size,
      flush() {},
      close() {},
    };
  };
}
