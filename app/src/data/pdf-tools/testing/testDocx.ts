/*
 * Builds small Word packages in memory. The strings given are put into the XML as they are, so
 * they must already be escaped.
 */
import { strToU8, zipSync } from 'fflate'

/** What a part of a package refers to. */
export const relations = (...entries: [id: string, type: string, target: string][]) =>
  `<Relationships>${entries.map(([id, type, target]) => `<Relationship Id="${id}" Type="x/${type}" Target="${target}"/>`).join('')}</Relationships>`

/** A text document of what stands in its body; other parts by their names. */
export function makeDocx(body: string, parts: Record<string, string> = {}, name = 'Terms.docx'): File {
  const types = '<Types><Override ContentType="application/x.wordprocessingml.document.main+xml"/></Types>'
  // The name of a part serves as its relation id, its type and its file: "styles" becomes
  // word/styles.xml, related as x/styles. The parts are spread last, so one named "document" would
  // replace the body.
  const files = {
    '[Content_Types].xml': types,
    '_rels/.rels': relations(['r1', 'officeDocument', 'word/document.xml']),
    'word/document.xml': `<w:document xmlns:w="w"><w:body>${body}</w:body></w:document>`,
    'word/_rels/document.xml.rels': relations(
      ...Object.keys(parts).map((part): [string, string, string] => [part, part, `${part}.xml`]),
    ),
    ...Object.fromEntries(Object.entries(parts).map(([part, xml]) => [`word/${part}.xml`, xml])),
  }
  const packed = zipSync(Object.fromEntries(Object.entries(files).map(([path, xml]) => [path, strToU8(xml)])))
  return new File([packed as Uint8Array<ArrayBuffer>], name)
}

/**
 * What is passed as more stands before the run, where Word expects the properties of a paragraph.
 */
export const paragraph = (text: string, more = '') => `<w:p>${more}<w:r><w:t>${text}</w:t></w:r></w:p>`
