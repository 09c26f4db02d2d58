/*
 * Turns a finished PDF into a hybrid invoice by appending to it, leaving its existing bytes as
 * they are. openPdf locates the objects, and a single update writes new versions of the catalog,
 * the name dictionary and the XMP metadata, plus two new objects: the compressed XML and its file
 * specification. The three replaced objects keep their numbers, so references to them elsewhere in
 * the file still hold.
 */
import { zlibSync } from 'fflate'
import { dictionary, openPdf, stream, toBytes } from './pdfUpdate'
import { ZUGFERD_PROFILE_BASIC } from './profiles'

const invoiceNamespace = 'urn:factur-x:pdfa:CrossIndustryDocument:invoice:1p0#'
const archive = 'http://www.aiim.org/pdfa/ns/'

/**
 * The keys have to be spelled like the fx elements in the description below, because the extension
 * schema declares its properties from them.
 */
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

/**
 * Reads the object number behind a key, as 12 from "/Metadata 12 0 R". A value written inline in
 * the catalog doesn't match and ends in the error.
 */
const reference = (text: string, name: string): number => {
  const number = new RegExp(`/${name} (\\d+) 0 R`).exec(text)?.[1]
  if (!number) throw new Error(`Only a PDF/A can carry an e-invoice: this file has no ${name}`)
  return Number(number)
}

/** A time as PDF writes it: "D:20260219183000Z". */
const timeOf = (iso: string) => `(D:${new Date(iso).toISOString().slice(0, 19).replace(/\D/g, '')}Z)`

/** Makes a hybrid invoice of a PDF/A-3 of ours: people read the page, their software the XML in it. */
export function embedZUGFeRDIntoPdf(
  file: Uint8Array,
  xml: string,
  createdAt: string,
): Uint8Array<ArrayBuffer> {
  const pdf = openPdf(file)
  // The uncompressed bytes are kept because /Params states their length, while stream writes the
  // compressed length as /Length.
  const content = toBytes(xml)
  // New objects take the first free numbers: with a size of 40 the XML becomes 40 and its
  // specification 41, and update then raises /Size to 42.
  const attached = pdf.size
  const described = pdf.size + 1
  const time = timeOf(createdAt)
  // Read from the XML itself, so that the metadata names the same profile as the guideline ID in
  // it.
  const level = xml.includes(`>${ZUGFERD_PROFILE_BASIC}<`) ? 'BASIC' : 'EN 16931'

  const catalog = pdf.read(pdf.root)
  const names = reference(catalog, 'Names')
  const metadata = reference(catalog, 'Metadata')
  const packet = pdf.read(metadata)
  // Cuts out the XMP between the stream keywords. It is edited as text further down, which relies
  // on the packet being stored uncompressed.
  const about = packet.slice(packet.indexOf('stream') + 6, packet.lastIndexOf('endstream')).trim()
  // Takes off the outer brackets so that entries can be appended before dictionary puts them back:
  // "<< /Type /Catalog >>" becomes "/Type /Catalog".
  const inner = (object: string) => object.replace(/^<<|>>$/g, '').trim()
  const entry = `(factur-x.xml) ${described} 0 R`
  return pdf.update([
    { number: pdf.root, body: dictionary(`${inner(catalog)} /AF [${described} 0 R]`) },
    {
      number: names,
      body: dictionary(`${inner(pdf.read(names))} /EmbeddedFiles << /Names [${entry}] >>`),
    },
    {
      number: metadata,
      body: stream(
        '/Type /Metadata /Subtype /XML',
        toBytes(about.replace('</rdf:RDF>', `${description(level)}</rdf:RDF>`)),
      ),
    },
    {
      number: attached,
      body: stream(
        `/Type /EmbeddedFile /Subtype /text#2Fxml /Filter /FlateDecode /Params << /Size ${content.length} /CreationDate ${time} /ModDate ${time} >>`,
        zlibSync(content),
      ),
    },
    {
      number: described,
      body: dictionary(
        `/Type /Filespec /F (factur-x.xml) /UF (factur-x.xml) /Desc (Factur-X invoice) /AFRelationship /Alternative /EF << /F ${attached} 0 R /UF ${attached} 0 R >>`,
      ),
    },
  ])
}
