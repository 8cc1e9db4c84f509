export default function IntroNoteScene() {
  return null;
}
