import { Converter } from 'opencc-js/t2cn';

export const simplify = Converter({ from: 'tw', to: 'cn' });

export const isTraditional = (text: string): boolean => simplify(text) !== text;
