/*
 * Draws one word slanted by 30 degrees about the middle of the page, on an SVG of the page's own
 * size. The type shrinks as the word grows: 900 / 10 gives 90 for ten letters, while up to eight
 * letters stay at the cap of 110.
 */
import type { DynamicBackground } from 'pdfmake/interfaces'
import { escapeHtml } from '@/shared/utils/escapeHtml'
import { SLATE_500, STATUS_AMBER, STATUS_RED } from '@/shared/utils/pdfColors'

export const watermarkColors = { draft: SLATE_500, pending: STATUS_AMBER, withdrawn: STATUS_RED }

/** A word across each page, behind its text: the generator's own mark would lie over it. */
export const watermark =
  (text: string, color: string): DynamicBackground =>
  (_, { width, height }) => ({
    svg: `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><text x="${width / 2}" y="${height / 2}" transform="rotate(-30 ${width / 2} ${height / 2})" text-anchor="middle" font-family="Ubuntu" font-weight="bold" font-size="${Math.min(110, 900 / Math.max(5, text.length))}" fill="${color}" fill-opacity="0.22">${escapeHtml(text)}</text></svg>`,
  })
