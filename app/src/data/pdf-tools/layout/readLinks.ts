/*
 * Goes through a page's links and keeps those that lead to web, mail or telephone addresses, with
 * their boxes untransformed.
 */
import type { Pdfium } from '../pdfium/openPdfium'
import type { Box } from './letters'

/** Where a page leads into the web, in its own measure. */
export function readLinks(
  { engine, document, heap, withRoom }: Pdfium,
  page: number,
): { box: Box; address: string }[] {
  const found: { box: Box; address: string }[] = []
  // The room holds the position of the search at 0, the link at 4 and the four sides of its box
  // from 8 on.
  withRoom(24, (room) => {
    heap().setInt32(room, 0, true)
    while (engine.FPDFLink_Enumerate(page, room, room + 4)) {
      const link = heap().getInt32(room + 4, true)
      const action = engine.FPDFLink_GetAction(link)
      const size = action ? engine.FPDFAction_GetURIPath(document, action, 0, 0) : 0
      // The size counts the closing zero, so below 2 there is no address.
      if (size < 2 || !engine.FPDFLink_GetAnnotRect(link, room + 8)) continue
      const [left = 0, top = 0, right = 0, bottom = 0] = [8, 12, 16, 20].map((place) =>
        heap().getFloat32(room + place, true),
      )
      const address = withRoom(size, (text) => {
        engine.FPDFAction_GetURIPath(document, action, text, size)
        return new TextDecoder().decode(new Uint8Array(heap().buffer, text, size - 1))
      })
      if (/^(https?|mailto|tel):/i.test(address)) found.push({ box: { left, top, right, bottom }, address })
    }
  })
  return found
}
