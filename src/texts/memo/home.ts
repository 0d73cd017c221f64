/*
 * Provides the home screen wording for the memo area: a logo text, a notice for features not yet
 * open, and a title and description for each of two scenes. The titles are plain strings, while
 * the descriptions carry numbered tags and so need a renderer that replaces those tags with
 * elements. Shown as ordinary text, the tags would appear literally.
 */
import type { TextGroup } from '../dictionary';

/**
 * The tag numbers tie a phrase to its element, whatever its place in the sentence. In scene2_desc
 * the Chinese puts <1> around the space and then <3> around the wandering, while the English
 * starts with <3>Wander</3> and reaches <1> later; both still mark the same ideas. A translation
 * may therefore reorder the tags but must not renumber them. <5/> closes itself, wraps no text and
 * stands between the two sentences. The numbers 1, 3 and 5 fit a count in which the plain text
 * pieces between the tags take the even positions.
 */
export const home = {
  coming_soon: { 'zh-CN': '暂未开放', 'zh-TW': '暫未開放', en: 'Not available yet' },
  logo_cn: { 'zh-CN': '时匣', 'zh-TW': '時匣', en: 'Zazuveved' },
  scene1_desc: {
    'zh-CN':
      '用<1>照片</1>记录今天，再以<3>文字或声音</3>留住心绪。<5/>照片化作流动的粒子，封存此刻的画面与声音。',
    'zh-TW':
      '用<1>照片</1>記錄今天，再以<3>文字或聲音</3>留住心緒。<5/>照片化作流動的粒子，封存此刻的畫面與聲音。',
    en: "Capture today with <1>photos</1>, then keep the mood in <3>words or voice</3>.<5/>Photos dissolve into flowing particles, sealing this moment's image and sound.",
  },
  scene1_title: { 'zh-CN': '日记·留声', 'zh-TW': '日記·留聲', en: 'Diary · Voice' },
  scene2_desc: {
    'zh-CN':
      '在<1>三维空间</1>里<3>穿梭</3>，重访散落的回忆。<5/>每一张照片都是一扇门，通往某个被珍藏的瞬间。',
    'zh-TW':
      '在<1>三維空間</1>裡<3>穿梭</3>，重訪散落的回憶。<5/>每一張照片都是一扇門，通往某個被珍藏的瞬間。',
    en: '<3>Wander</3> through a <1>three-dimensional space</1>, revisiting scattered memories.<5/>Every photo is a doorway, leading to a moment kept close.',
  },
  scene2_title: { 'zh-CN': '时光穿梭', 'zh-TW': '時光穿梭', en: 'Time Travel' },
} satisfies TextGroup;
