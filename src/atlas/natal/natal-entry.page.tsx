/**
 * A page that renders nothing.
 */
export default function Page() {
  return null;
}
