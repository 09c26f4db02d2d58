import { config } from '@/shared/services/config'
import { element, writeXml, type XmlElement } from '@/shared/utils/writeXml'

/** A file for the tax office. */
export interface ElsterFile {
  xml: string
  datenartVersion: string
  testmode: boolean
  /** Official codes that nobody has looked up yet. The file names them too. */
  missing: readonly string[]
}

interface Envelope {
  verfahren: 'ElsterAnmeldung' | 'ElsterErklaerung' | 'ElsterExtern'
  datenArt: string
  testmode: boolean
  datenLieferant: string
  nutzdatenTicket: string
  empfaenger: { id: 'F' | 'L'; value: string }
  nutzdaten: XmlElement | null
  produktVersion: string | null
}

const testmerker = '700000004'

/** The number of whoever runs this installation: the tax office gives it to makers of software. */
export const manufacturerId = (): string => config.elsterManufacturerId ?? ''

/** Around whatever is sent: who sends what, and to whom. */
export function putInEnvelope(
  { verfahren, datenArt, testmode, datenLieferant, nutzdatenTicket, empfaenger, ...inner }: Envelope,
  missing: readonly string[],
): Pick<ElsterFile, 'xml' | 'missing'> {
  const all = [...(manufacturerId() ? [] : ['Hersteller-ID']), ...missing]
  const version = { version: '11' }
  const root = element(
    'Elster',
    [
      element(
        'TransferHeader',
        [
          element('Verfahren', verfahren),
          element('DatenArt', datenArt),
          element('Vorgang', 'send-Auth'),
          testmode ? element('Testmerker', testmerker) : null,
          element('HerstellerID', manufacturerId()),
          element('DatenLieferant', datenLieferant),
          element('Datei', [element('Verschluesselung', 'CMSEncryptedData'), element('Kompression', 'GZIP')]),
        ],
        version,
      ),
      element('DatenTeil', [
        element('Nutzdatenblock', [
          element(
            'NutzdatenHeader',
            [
              element('NutzdatenTicket', nutzdatenTicket),
              element('Empfaenger', empfaenger.value, { id: empfaenger.id }),
              element('Hersteller', [
                element('ProduktName', 'Kelvora'),
                element('ProduktVersion', inner.produktVersion),
              ]),
              element('DatenLieferant', datenLieferant),
            ],
            version,
          ),
          element('Nutzdaten', [inner.nutzdaten]),
        ]),
      ]),
    ],
    { xmlns: 'http://www.elster.de/elsterxml/schema/v11' },
  )
  const notes = all.length ? ['Es fehlen amtliche Angaben:', ...all] : []
  return { xml: root ? writeXml(root, notes) : '', missing: all }
}
