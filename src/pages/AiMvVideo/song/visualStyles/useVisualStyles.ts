import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { MvVisualStyleCatalog } from '@/services/mv/model/visualStyleCatalog';
import { BUILTIN_VISUAL_STYLES, type MvVisualStyle } from '@/services/mv/model/visualStyles';
import { loadVisualStyleCatalog } from '@/services/mv/visualStyleCatalog';
import { isEnglish } from '@/texts/languages';

export interface NamedStyle extends MvVisualStyle {
  /** In the interface's language. */
  name: string;
}

/** The key contains the version, so that changed images are loaded again. */
export const styleImageKey = ({ id, version }: MvVisualStyle, variant: 'thumbnail' | 'original'): string =>
  `mv-visual-style:${id}:${version}:${variant}`;

/** Returns the built-in styles at first, and then those of the catalog, which have images. */
export function useVisualStyles(): NamedStyle[] {
  const { i18n } = useTranslation('aiMvVideo');
  const [styles, setStyles] = useState(BUILTIN_VISUAL_STYLES);

  useEffect(() => {
    const show = (catalog: MvVisualStyleCatalog | null) => {
      if (catalog) setStyles(catalog.styles);
    };
    void loadVisualStyleCatalog(show).then(show);
  }, []);

  return styles.map((style) => ({ ...style, name: isEnglish(i18n.language) ? style.nameEn : style.nameZh }));
}
