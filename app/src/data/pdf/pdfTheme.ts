/*
 * Lays a caller's colours over a fixed palette, key by key, so that each part of the paper keeps a
 * colour.
 */
import {
  BRAND_MAGENTA,
  BRAND_NAVY,
  GRAY_700,
  SLATE_50,
  SLATE_300,
  SLATE_400_LINE,
  SLATE_500,
  SLATE_900,
} from '@/shared/utils/pdfColors'
import { isRecord } from '@/shared/utils/plain'
import type { PdfTheme } from './snapshotTypes'

const paper: PdfTheme = {
  brand: BRAND_NAVY,
  accent: BRAND_MAGENTA,
  text: SLATE_900,
  item: SLATE_900,
  details: GRAY_700,
  quantity: SLATE_500,
  status: SLATE_500,
  category: BRAND_NAVY,
  muted: SLATE_500,
  line: SLATE_400_LINE,
  faintLine: SLATE_300,
  headerFill: SLATE_50,
}

/** Paper is white whatever look the screen has; a record of colours replaces single ones. */
export function buildPdfTheme(theme?: unknown): PdfTheme {
  if (!isRecord(theme)) return paper
  // Only six-digit hex values under the palette's own keys count: '#1A2b3c' replaces a colour,
  // '#fff' or 'red' leaves the palette's.
  const own = Object.keys(paper).filter((key) => /^#[\da-f]{6}$/i.test(String(theme[key])))
  return { ...paper, ...Object.fromEntries(own.map((key) => [key, theme[key]])) }
}
