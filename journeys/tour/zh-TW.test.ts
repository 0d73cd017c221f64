/*
 * Runs the shared tour for zh-TW with the 'aurora' variant.
 */
import { testTour } from './tour';

testTour('zh-TW', 'aurora');
