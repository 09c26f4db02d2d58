import { darkEnough } from '@/shared/utils/cameraColors'
import { BRAND_NAVY, SLATE_50, SLATE_200, SLATE_500, SLATE_600 } from '@/shared/utils/pdfColors'
import { fontFamilies, pageMarginPresets, sanitizePageStyle } from './pageStyle'

/** What every part of a business paper is drawn with. */
export interface PageTheme {
  accent: string
  text: string
  secondary: string
  muted: string
  headerFill: string
  zebra: string
  font: string
  baseFontSize: number
  small: number
  tiny: number
  micro: number
  titleSize: number
  /** Left, top, right and bottom, in points. */
  pageMargins: [number, number, number, number]
  contentWidth: number
}

interface Sender {
  brandingAccentColor?: string | null | undefined
  profileFontFamily?: string | null | undefined
}

const pageWidth = 595.28

/** The whole design of a paper, from what its layout says and what its sender chose for all. */
export function resolvePageTheme(
  pageStyle?: unknown,
  { brandingAccentColor, profileFontFamily }: Sender = {},
): Readonly<PageTheme> {
  const { accentColor, textColor, fontSize = 10, fontFamily, margins } = sanitizePageStyle(pageStyle) ?? {}
  const [left, top, right, bottom] = pageMarginPresets[margins ?? 'normal']
  const theme: PageTheme = {
    // A colour that was chosen for reports may be too light for text on white; that of a layout was seen there.
    accent: accentColor ?? darkEnough((brandingAccentColor ?? '').trim().toLowerCase()) ?? BRAND_NAVY,
    text: textColor ?? '#111111',
    secondary: SLATE_600,
    muted: SLATE_500,
    headerFill: SLATE_200,
    zebra: SLATE_50,
    font: fontFamily ?? fontFamilies.find((family) => family === profileFontFamily) ?? 'Ubuntu',
    baseFontSize: fontSize,
    small: Math.max(6, fontSize - 1),
    tiny: Math.max(6, fontSize - 2),
    micro: Math.max(5, fontSize - 3),
    titleSize: fontSize + 8,
    pageMargins: [left, top, right, bottom],
    contentWidth: pageWidth - left - right,
  }
  return Object.freeze(theme)
}
