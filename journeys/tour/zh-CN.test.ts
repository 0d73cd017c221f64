/*
 * Runs the shared tour for zh-CN with the 'dark' variant.
 */
import { testTour } from './tour';

testTour('zh-CN', 'dark');
