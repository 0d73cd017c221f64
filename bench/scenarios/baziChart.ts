/*
 * Measures the chart page for an account whose profile receives a sample chart before the app
 * starts.
 */
import sampleChart from '../../standalone/bazi/sampleChart.json';
import type { Scenario } from '../scenario';

export default {
  covers: ['/bazi-detail', '/玄学/bazi-detail'],
  async path(world, account) {
    await world.updateProfile(account, { bazi_data: sampleChart });
    return '/bazi-detail';
  },
  content: '.bazi-pillars',
} satisfies Scenario;
