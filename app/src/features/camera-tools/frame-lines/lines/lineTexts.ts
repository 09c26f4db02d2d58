/*
 * Supplies the palette of the lines and the translated names of colours, styles and thicknesses.
 * The hook looks the texts up on each render, so they follow the current language.
 */
import type { FrameLine } from '@/data/framelines'
import { useTranslation } from '@/i18n'

/** Colours that stand out from any picture, and from each other. */
export const lineColors = ['#FFFFFF', '#FFD400', '#00FF00', '#FF4040', '#3AA0FF', '#000000'] as const

export function useLineTexts() {
  const { t } = useTranslation()
  // The keys must match lineColors in case as well: '#FFD400' gives the name for yellow, while
  // '#ffd400' comes back unchanged, as does any colour outside the palette.
  const colors: Record<string, string> = {
    '#FFFFFF': t('frameLineComposer.white', 'White'),
    '#FFD400': t('frameLineComposer.yellow', 'Yellow'),
    '#00FF00': t('frameLineComposer.green', 'Green'),
    '#FF4040': t('frameLineComposer.red', 'Red'),
    '#3AA0FF': t('frameLineComposer.blue', 'Blue'),
    '#000000': t('frameLineComposer.black', 'Black'),
  }
  // Typed by the field of the line, so a new style without a text here fails to compile.
  const styles: Record<NonNullable<FrameLine['lineStyle']>, string> = {
    solid: t('frameLineComposer.solid', 'Solid'),
    dashed: t('frameLineComposer.dashed', 'Dashed'),
    dotted: t('frameLineComposer.dotted', 'Dotted'),
  }
  const widths: Record<NonNullable<FrameLine['thickness']>, string> = {
    thin: t('frameLineComposer.thin', 'Thin'),
    medium: t('frameLineComposer.medium', 'Medium'),
    thick: t('frameLineComposer.thick', 'Thick'),
  }
  return { colorName: (color: string) => colors[color] ?? color, styles, widths }
}
