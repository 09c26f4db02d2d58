import { config } from '@/shared/services/config'
import { germanAmount } from '@/shared/utils/germanAmount'
import { element, type XmlElement } from '@/shared/utils/writeXml'
import { type ElsterFile, putInEnvelope } from '../elster/envelope'
import { taxOfficeOf } from '../elster/taxOffice'
import { type ElsterAddress, resolveElsterAddress, type TaxPayer } from '../elster/taxPayer'
import { euerFormOf } from '../forms'
import type { EuerSummary } from './buildEuerSummary'

interface EuerIdentity extends ElsterAddress {
  name: string
  businessType?: string | null
  rechtsform?: string | null
  einkunftsart?: string | null
}

interface NutzdatenInput {
  summary: EuerSummary
  identity: EuerIdentity
  /** 13 digits. */
  steuernummer: string
  year?: number
}

/** Fields of the form; empty ones are left out. */
const fields = (given: Readonly<Record<string, string | null | undefined>>) =>
  Object.entries(given).map(([name, value]) => element(name, value))

function buildEuerNutzdaten({ summary, identity, steuernummer, year = summary?.taxYear }: NutzdatenInput): {
  root: XmlElement | null
  missing: string[]
} {
  if (!Array.isArray(summary?.rows)) throw new Error('buildEuerNutzdaten: summary.rows is required')
  const form = euerFormOf(year)
  if (!form) throw new Error(`buildEuerNutzdaten: unsupported EÜR year ${year}`)
  if (!/^\d{13}$/.test(steuernummer))
    throw new Error('buildEuerNutzdaten: steuernummer must be the 13-digit ELSTER format')
  if (!identity?.name?.trim()) throw new Error('buildEuerNutzdaten: identity.name is required')
  const { name, strasse, plz, ort, businessType, rechtsform, einkunftsart } = identity
  const { standard } = form
  const block = (section: 'income' | 'expense') =>
    summary.rows.flatMap((row) => {
      const field = row.section === section && form.fields[row.code]
      const sign = section === 'income' ? 1 : -1
      return field ? element(field, germanAmount(sign * row.amount)) : []
    })
  const general = {
    E6000016: name,
    E6000023: strasse,
    E6000024: plz,
    E6000025: ort,
    E6000026: steuernummer,
    E6000017: businessType?.slice(0, 25),
    E6000602: rechtsform || standard.rechtsform,
    E6000603: einkunftsart || standard.einkunftsart,
    E6000604: standard.owner,
    E6000019: standard.land,
  }
  const root = element(
    'E77',
    [
      element('EUER', [
        element('Allg', fields(general)),
        element('BEin', block('income')),
        element('BAus', block('expense')),
        element('Ermittlung_Gewinn', [
          element('Uebertrag', [
            element('E6005501', germanAmount(summary.income)),
            element('E6005601', germanAmount(0 - summary.expenses)),
          ]),
        ]),
      ]),
      element('Vorsatz', [
        ...fields({
          Unterfallart: '77',
          Vorgang: '01',
          StNr: steuernummer,
          Zeitraum: String(year),
          AbsName: name.slice(0, 45),
          AbsStr: strasse.slice(0, 30),
          AbsPlz: plz,
          AbsOrt: ort.slice(0, 29),
          Copyright: config.elsterProductNotice,
          OrdNrArt: 'S',
        }),
        element('Rueckuebermittlung', [element('Bescheid', '2')]),
      ]),
    ],
    { ...(form.namespace && { xmlns: form.namespace }), ...(form.version && { version: form.version }) },
  )
  const needed: [name: string, value: string | null | undefined][] = [
    [`Namensraum der Anlage EÜR ${year}`, form.namespace],
    [`Version der Anlage EÜR ${year}`, form.version],
    ['Rechtsform', general.E6000602],
    ['Einkunftsart', general.E6000603],
    ['Betriebsinhaber', general.E6000604],
    ['Entnahme von Grundstücken', general.E6000019],
    ...summary.rows.map(({ code, label }): [string, string | undefined] => [
      `Feld für „${label}“`,
      form.fields[code],
    ]),
  ]
  return { root, missing: needed.flatMap(([what, value]) => (value ? [] : what)) }
}

export function buildEuerFiling({
  profile,
  summary,
  testmode = false,
}: {
  profile: TaxPayer
  summary: EuerSummary
  testmode?: boolean
}): ElsterFile {
  const name = profile.companyName || profile.displayName || ''
  const steuernummer = profile.steuernummer ?? ''
  const identity = { name, ...resolveElsterAddress(profile) }
  const { root, missing } = buildEuerNutzdaten({ summary, identity, steuernummer })
  const file = putInEnvelope(
    {
      verfahren: 'ElsterErklaerung',
      datenArt: 'EUER',
      testmode,
      datenLieferant: name,
      nutzdaten: root,
      nutzdatenTicket: `KVR-EUER-${summary.taxYear}`,
      empfaenger: { id: 'F', value: taxOfficeOf(profile, 'buildEuerFiling') },
      produktVersion: null,
    },
    missing,
  )
  return { ...file, datenartVersion: `EUER_${summary.taxYear}`, testmode }
}
