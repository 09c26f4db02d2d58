import { elementsNamed } from '@/shared/utils/parseXml'
import type { LossCounter } from '../losses'
import { openPackage } from '../openPackage'

/** Charts and pictures that lie on the sheets which are shown: tables come without them. */
export function countDrawings(bytes: Uint8Array, counter: LossCounter): void {
  if (bytes[0] !== 0x50) return // No package.
  const files = openPackage(bytes)
  const book = files.related('', 'officeDocument') ?? ''
  const sheets = book.endsWith('.xml') ? files.xml(book) : null // Binary ones don't say where they lie.
  const relations = files.relations(book)
  for (const sheet of sheets ? elementsNamed('sheet', sheets) : []) {
    if (/hidden/i.test(sheet.attributes.state ?? '')) continue
    const part = relations.get(sheet.attributes['r:id'] ?? '')?.target
    const drawing = part && files.related(part, 'drawing')
    const root = drawing && files.xml(drawing)
    if (!root) continue
    for (const [thing, element] of [
      ['picture', 'pic'],
      ['chart', 'graphicFrame'],
    ] as const) {
      const count = elementsNamed(element, root).length
      if (count) counter.add(thing, count)
    }
  }
}
