/**
 * Writes a PDF of 40 pages as plain text, noting where each object begins, and builds the
 * cross-reference table from these places.
 */
const pageCount = 40

/** A PDF that leads an engine through all it does: pages that share a font, a bookmark, links that go by a name. */
export function practiceFile(): File {
  // Ids 10 to 49: 1 to 8 are taken by the shared objects below, 9 stays unused.
  const pages = Array.from({ length: pageCount }, (_, index) => 10 + index)
  const content = 'BT /F1 12 Tf 20 20 Td (Kelvora) Tj ET\n'.repeat(20)
  const objects: [number, string][] = [
    [1, '<</Type/Catalog/Pages 2 0 R/Outlines 3 0 R/Dests<</start[10 0 R/Fit]>>>>'],
    [2, `<</Type/Pages/Count ${pageCount}/Kids[${pages.map((id) => `${id} 0 R`).join(' ')}]>>`],
    [3, '<</Type/Outlines/First 4 0 R/Last 4 0 R/Count 1>>'],
    [4, '<</Title(Start)/Parent 3 0 R/Dest/start>>'],
    [5, '<</Font<</F1 6 0 R>>>>'],
    [6, '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>'],
    [7, `<</Length ${content.length}>>stream\n${content}endstream`],
    [8, '<</Type/Annot/Subtype/Link/Rect[0 0 9 9]/Dest/start>>'],
    ...pages.map((id): [number, string] => [
      id,
      '<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 200]/Resources 5 0 R/Contents 7 0 R/Annots[8 0 R]>>',
    ]),
  ]
  let text = '%PDF-1.5\n'
  const places = new Map<number, number>()
  for (const [id, object] of objects) {
    // A length in characters serves as a byte offset, which holds only while all text here is
    // ASCII.
    places.set(id, text.length)
    text += `${id} 0 obj\n${object}\nendobj\n`
  }
  const size = 10 + pageCount
  const table = Array.from({ length: size }, (_, id) => {
    const place = places.get(id)
    // An entry must be 20 bytes long, hence the padding and the blank before the line break; ids 0
    // and 9 have no place and are listed as free.
    return place === undefined ? '0000000000 65535 f \n' : `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const end = `xref\n0 ${size}\n${table.join('')}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${text.length}\n%%EOF`
  return new File([text, end], 'practice.pdf', { type: 'application/pdf' })
}
