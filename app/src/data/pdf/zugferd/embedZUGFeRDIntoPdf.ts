import { AFRelationship, decodePDFRawStream, PDFDocument, PDFName, type PDFRawStream } from '@cantoo/pdf-lib'
import { ZUGFERD_PROFILE_BASIC } from './profiles'

const invoiceNamespace = 'urn:factur-x:pdfa:CrossIndustryDocument:invoice:1p0#'
const archive = 'http://www.aiim.org/pdfa/ns/'

const properties = {
  DocumentFileName: 'name of the embedded XML invoice file',
  DocumentType: 'INVOICE',
  Version: 'version of the XML schema',
  ConformanceLevel: 'conformance level of the embedded data',
}

/** Names the attached invoice. Without the declaration of its four properties the file would be no PDF/A. */
const description = (level: string) => `<rdf:Description rdf:about="" xmlns:fx="${invoiceNamespace}">
<fx:DocumentType>INVOICE</fx:DocumentType><fx:DocumentFileName>factur-x.xml</fx:DocumentFileName><fx:Version>1.0</fx:Version><fx:ConformanceLevel>${level}</fx:ConformanceLevel>
</rdf:Description>
<rdf:Description rdf:about="" xmlns:pdfaExtension="${archive}extension/" xmlns:pdfaSchema="${archive}schema#" xmlns:pdfaProperty="${archive}property#">
<pdfaExtension:schemas><rdf:Bag><rdf:li rdf:parseType="Resource">
<pdfaSchema:schema>Factur-X PDFA Extension Schema</pdfaSchema:schema><pdfaSchema:namespaceURI>${invoiceNamespace}</pdfaSchema:namespaceURI><pdfaSchema:prefix>fx</pdfaSchema:prefix>
<pdfaSchema:property><rdf:Seq>${Object.entries(properties)
  .map(
    ([name, meaning]) =>
      `<rdf:li rdf:parseType="Resource"><pdfaProperty:name>${name}</pdfaProperty:name><pdfaProperty:valueType>Text</pdfaProperty:valueType><pdfaProperty:category>external</pdfaProperty:category><pdfaProperty:description>${meaning}</pdfaProperty:description></rdf:li>`,
  )
  .join('')}</rdf:Seq></pdfaSchema:property>
</rdf:li></rdf:Bag></pdfaExtension:schemas></rdf:Description>`

/** Makes a hybrid invoice of a PDF/A-3: people read the page, their software the XML in it. */
export async function embedZUGFeRDIntoPdf(
  file: Uint8Array,
  xml: string,
  createdAt: string,
): Promise<Uint8Array<ArrayBuffer>> {
  const pdf = await PDFDocument.load(file, { updateMetadata: false })
  const date = new Date(createdAt)
  await pdf.attach(new TextEncoder().encode(xml), 'factur-x.xml', {
    mimeType: 'text/xml',
    description: 'Factur-X invoice',
    afRelationship: AFRelationship.Alternative,
    creationDate: date,
    modificationDate: date,
  })
  const metadata = pdf.catalog.get(PDFName.of('Metadata'))
  if (!metadata) throw new Error('Only a PDF/A can carry an e-invoice')
  const packet = decodePDFRawStream(pdf.context.lookup(metadata) as PDFRawStream).decode()
  const level = xml.includes(`>${ZUGFERD_PROFILE_BASIC}<`) ? 'BASIC' : 'EN 16931'
  const extended = new TextDecoder().decode(packet).replace('</rdf:RDF>', `${description(level)}</rdf:RDF>`)
  pdf.context.assign(
    metadata as never,
    pdf.context.stream(new TextEncoder().encode(extended), { Type: 'Metadata', Subtype: 'XML' }),
  )
  return (await pdf.save()) as Uint8Array<ArrayBuffer>
}
