export default function IntroReadAskScene() {
  return null;
}
