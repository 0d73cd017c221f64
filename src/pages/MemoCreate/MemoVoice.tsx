import MemoCreate from './MemoCreate';

export default function MemoVoice() {
  return <MemoCreate defaultMode="voice" />;
}
