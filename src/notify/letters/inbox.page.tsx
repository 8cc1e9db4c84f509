import { EmptyLetterbox } from './empty-letterbox.tsx';
import { Letterbox } from './letterbox.tsx';

export default function InboxPage() {
  return <Letterbox whenEmpty={EmptyLetterbox} />;
}
