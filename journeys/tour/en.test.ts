/*
 * Runs the shared tour with `en` and `light` as arguments.
 */
import { testTour } from './tour';

testTour('en', 'light');
