/*
 * Turns a finished VAT summary into the XML that goes to ELSTER. It takes the tax number, office
 * and address from the payer, picks the form of the year and writes each row as one or two
 * numbered fields. The shared envelope is put around the result. Nothing is reckoned anew here:
 * amounts come from the summary as they are.
 */
import { appVersion } from '@/shared/services/config'
import { element } from '@/shared/utils/writeXml'
import { type ElsterFile, manufacturerId, putInEnvelope } from '../elster/envelope'
import { taxOfficeOf } from '../elster/taxOffice'
import { cleanTaxNumber, resolveElsterAddress, type TaxPayer } from '../elster/taxPayer'
import { vatFormOf } from '../forms'
import type { TaxPeriod } from '../taxPeriod'
import type { UstvaSummary } from './buildUstvaSummary'

interface UstvaFilingInput {
  profile: TaxPayer
  summary: UstvaSummary
  /** "YYYY-MM-DD" */
  erstellungsdatum: string
  /**
   * True when left out, so a real filing has to ask for it with false.
   */
  testmode?: boolean
  /** One for the same period was filed before. */
  isCorrection?: boolean
  nutzdatenTicket?: string
  produktVersion?: string | null
  steuernummer?: string
}

/** "03" is March, "41" the first quarter. */
const periodCode = ({ month, quarter }: TaxPeriod) => {
  // The third quarter gives "43", a whole year an empty text.
  if (month) return String(month).padStart(2, '0')
  if (quarter) return `4${quarter}`
  return ''
}

export function buildUstvaFiling({
  profile,
  summary,
  erstellungsdatum,
  testmode = true,
  isCorrection = false,
  nutzdatenTicket,
  produktVersion = appVersion,
  steuernummer,
}: UstvaFilingInput): ElsterFile & { datenArt: 'UStVA' } {
  if (!profile) throw new Error('buildUstvaFiling: profile is required')
  const year = summary?.period?.year
  if (typeof year !== 'number') throw new Error('buildUstvaFiling: summary.period.year is required')
  // A number that is passed in goes before the one in the profile, and the tax office is derived
  // from the same number.
  const number = cleanTaxNumber(steuernummer ?? profile.steuernummer)
  const office = taxOfficeOf({ ...profile, steuernummer: number }, 'buildUstvaFiling')
  const name = profile.companyName || 'Kelvora'
  const { strasse, plz, ort } = resolveElsterAddress(profile)
  const form = vatFormOf(year)
  // A row gives its base in whole euros, its tax with two decimals, or both. A deducted row with
  // 83 of tax gives "83.00" under its own number, while a sale at 19 % with base 250 gives "250".
  const amounts = summary.rows.flatMap(({ kz, taxKz, base, tax, effect }): [string, string][] => [
    ...(base === null ? [] : [[kz, String(base)] as [string, string]]),
    // The tax office reckons it from the base where it has no number of its own.
    ...(effect === 'deducted' ? [[kz, tax.toFixed(2)] as [string, string]] : []),
    ...(taxKz ? [[taxKz, tax.toFixed(2)] as [string, string]] : []),
  ])
  // The total joins the list before sorting, so it lands in its place among the other numbers.
  amounts.push(['83', summary.total.toFixed(2)])
  const nutzdaten = element(
    'Anmeldungssteuern',
    [
      element('Erstellungsdatum', erstellungsdatum.replaceAll('-', '')),
      element('DatenLieferant', [
        element('Name', name),
        element('Strasse', strasse),
        element('PLZ', plz),
        element('Ort', ort),
      ]),
      element('Steuerfall', [
        element('Umsatzsteuervoranmeldung', [
          element('Jahr', String(year)),
          element('Zeitraum', periodCode(summary.period)),
          element('Steuernummer', number),
          element('WIdNr', profile.elster?.widnr),
          element('Kz09', manufacturerId()),
          element('Kz10', isCorrection ? '1' : undefined),
          ...amounts
            .sort(([one], [other]) => (one < other ? -1 : 1))
            .map(([kz, value]) => element(`Kz${kz}`, value)),
        ]),
      ]),
    ],
    { art: 'UStVA', version: String(year), ...(form.namespace && { xmlns: form.namespace }) },
  )
  // The last argument names what is not there for this year: a form of its own or a namespace. It
  // stays empty if both are known.
  const file = putInEnvelope(
    {
      verfahren: 'ElsterAnmeldung',
      datenArt: 'UStVA',
      testmode,
      datenLieferant: name,
      nutzdaten,
      nutzdatenTicket: nutzdatenTicket ?? `KVR-UStVA-${year}-${number.slice(-4)}`,
      empfaenger: { id: 'F', value: office },
      produktVersion,
    },
    [
      ...(form.year === year ? [] : [`Formular ${year}`]),
      ...(form.namespace ? [] : [`Namensraum der UStVA ${year}`]),
    ],
  )
  return { ...file, datenartVersion: `UStVA_${year}`, datenArt: 'UStVA', testmode }
}
