import sampleChart from '../../standalone/bazi/sampleChart.json';
import type { Scenario } from '../scenario';

export default {
  covers: ['/bazi-chat'],
  async path(world, account) {
    await world.updateProfile(account, { bazi_data: sampleChart });
    return '/bazi-chat';
  },
  content: '.analysis-guide',
} satisfies Scenario;
