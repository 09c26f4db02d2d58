/*
 * Turns a ZM summary and a tax payer's profile into an Elster file with a ZMDO element as its
 * payload. The address is settled first, since it feeds both the XML and the name of the data
 * supplier; then the XML is built and wrapped in the envelope. A missing profile or year throws
 * before any of that. Nothing is stored or sent here.
 */
import { appVersion } from '@/shared/services/config'
import { element } from '@/shared/utils/writeXml'
import { type ElsterFile, putInEnvelope } from '../elster/envelope'
import type { TaxPayer } from '../elster/taxPayer'
import { periodName } from '../taxPeriod'
import type { ZmSummary } from './buildZmSummary'

export interface ZmAddress {
  name: string
  strasse: string
  hausnr: string
  hausnrzusatz: string
  plz: string
  ort: string
  staat: string
  adresszusatz: string
  telefon: string
}

/**
 * An empty string counts as missing for the fields with a fallback: { ort: '' } takes the city of
 * the profile. The order of the keys below is the order of the elements in the XML, because
 * buildZmFiling writes them with Object.entries.
 */
export function buildZmAnschrift(profile: TaxPayer, address: Partial<ZmAddress> = {}): ZmAddress {
  const { hausnr = '', hausnrzusatz = '', adresszusatz = '', telefon = '' } = address
  return {
    name: address.name || profile.companyName || profile.displayName || '',
    strasse: address.strasse || profile.address || '',
    plz: address.plz || profile.zipCode || profile.plz || '',
    ort: address.ort || profile.city || '',
    staat: address.staat || profile.country || 'DE',
    hausnr,
    hausnrzusatz,
    adresszusatz,
    telefon,
  }
}

interface ZmFilingInput {
  profile: TaxPayer
  zmSummary: ZmSummary
  testmode?: boolean
  /** "10" is a first one, "11" corrects one that was filed for the same period. */
  meldeart?: '10' | '11'
  nutzdatenTicket?: string
  anschrift?: Partial<ZmAddress>
  /** The own VAT ID. */
  knri?: string
  /**
   * Left out, it is the version of this app; null stays null and goes on to the envelope.
   */
  produktVersion?: string | null
}

export function buildZmFiling({
  profile,
  zmSummary,
  testmode = true,
  meldeart = '10',
  nutzdatenTicket,
  anschrift,
  knri,
  produktVersion = appVersion,
}: ZmFilingInput): ElsterFile & { datenArt: 'ZMDO' } {
  if (!profile) throw new Error('buildZmFiling: profile is required')
  const year = zmSummary?.period?.year
  if (typeof year !== 'number') throw new Error('buildZmFiling: zmSummary.period.year is required')
  const address = buildZmAnschrift(profile, anschrift)
  // "de 123.456.789" becomes "DE123456789".
  const own = (knri ?? profile.ustIdNr ?? '').replace(/[\s.]/g, '').toUpperCase()
  const nutzdaten = element(
    'ZMDO',
    [
      element('meldeart', meldeart),
      element('meldezeitraum', periodName(zmSummary.period)),
      element('unternehmer', [
        element('knri', own),
        element(
          'anschrift',
          Object.entries(address).map(([name, value]) => element(name, value)),
        ),
      ]),
      ...zmSummary.lines.map(({ vatId, artCode, base }) =>
        element('zeile', [element('knre', vatId), element('betrag', String(base)), element('art', artCode)]),
      ),
    ],
    { version: '00005' },
  )
  const file = putInEnvelope(
    {
      verfahren: 'ElsterExtern',
      datenArt: 'ZMDO',
      testmode,
      nutzdaten,
      produktVersion,
      datenLieferant: address.name || profile.companyName || 'Kelvora',
      nutzdatenTicket: nutzdatenTicket ?? `KVR-ZM-${year}`,
      empfaenger: { id: 'L', value: 'BF' },
    },
    ['Schema der ZM'],
  )
  // The spread comes first, so these values win over the envelope's own.
  return { ...file, datenartVersion: 'ZMDO_00005', datenArt: 'ZMDO', testmode }
}
