import { onResizeSettled } from '@/lib/dom/onResizeSettled';
import '@/lib/gestures/guardDoubleTaps';
import '@/pages/LifeSimulator/styles/surface.css';
import { iconButton } from '../shared/controls';
import '../shared/document.css';
import { createThemeSwitch } from '../shared/theme';
import './guide.css';
import { drawAllWaves } from './waves';

const RESIZE_DELAY_MS = 120;

const title = document.querySelector('h1')!;
title.before(iconButton('back', '返回', () => window.location.assign('/simulator')));
title.after(createThemeSwitch(drawAllWaves).button);

drawAllWaves();
onResizeSettled(RESIZE_DELAY_MS, drawAllWaves);
