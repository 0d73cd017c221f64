import '@/lib/gestures/guardDoubleTaps';
import { savedMbtiTheme } from '@/services/insight/model/mbtiThemes';
import { startTestPage } from './testPage';

startTestPage({
  startTheme: savedMbtiTheme() ?? 'cosmos',
  isShuffled: false,
  reportsLanguage: false,
  keepsProgressWithResult: true,
});
