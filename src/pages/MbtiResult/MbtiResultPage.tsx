import { MbtiResult } from '@/features/insight/MbtiResult/MbtiResult';

export default function MbtiResultPage() {
  return <MbtiResult />;
}
