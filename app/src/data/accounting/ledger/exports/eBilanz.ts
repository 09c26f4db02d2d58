/*
 * Puts balance sheet, profit and loss and the balances of the accounts into one plain object with
 * German keys. The three parts are computed separately from the same entries and chart, so a
 * caller has to pass the journal of just the year that is meant. Facts about company and year are
 * only copied in, and missing ones become null instead of an error.
 */
import type { FiscalYear } from '@/data/records/fiscalYears'
import type { JournalEntry } from '@/data/records/journalEntries'
import { type ChartEntry, computeAccountBalances } from '../statements/balances'
import { type BilanzGroup, buildBilanz, buildGuV } from '../statements/statements'

interface PackageFacts {
  fiscalYear?: Partial<Pick<FiscalYear, 'start' | 'end'>> | null
  profile?: { companyName?: string | null; name?: string | null; legalForm?: string | null } | null
  nowIso?: string | null
}

/**
 * The amount of a row is renamed while it is taken apart, so that it doesn't hide the amount of
 * the group.
 */
const groupOf = ({ letter, label, amount, rows }: BilanzGroup) => ({
  position: `${letter}. ${label}`,
  letter,
  label,
  betrag: amount,
  konten: rows.map(({ number, name, amount: betrag }) => ({ konto: number, bezeichnung: name, betrag })),
})

/** What the tax adviser's program needs to file the balance sheet. Nothing is sent from here. */
export function buildEBilanzReadyPackage(
  entries: readonly JournalEntry[],
  chart: readonly ChartEntry[],
  { fiscalYear, profile, nowIso }: PackageFacts = {},
) {
  const bilanz = buildBilanz(entries, chart)
  const guv = buildGuV(entries, chart)
  // An empty company name falls through to the name of the profile and then to null. A year
  // without an end keeps its start and gets null for the end.
  return {
    meta: {
      taxonomie: 'HGB (§266/§275) — für die E-Bilanz-Software des Steuerberaters aufzubereiten',
      zweck: 'Datenpaket §5b EStG — KEINE Übermittlung an ELSTER (Phase 2 folgt)',
      wirtschaftsjahr: fiscalYear ? { von: fiscalYear.start ?? null, bis: fiscalYear.end ?? null } : null,
      unternehmen: profile?.companyName || profile?.name || null,
      rechtsform: profile?.legalForm || null,
      erstelltAm: nowIso ?? null,
      ausgeglichen: bilanz.balances,
    },
    bilanz: {
      aktiva: bilanz.aktiva.map(groupOf),
      passiva: bilanz.passiva.map(groupOf),
      summeAktiva: bilanz.aktivaTotal,
      summePassiva: bilanz.passivaTotal,
    },
    guv: {
      positionen: guv.lines.map(({ key, label, kind, amount }) => ({
        position: key,
        label,
        art: kind,
        betrag: amount,
      })),
      summeErtraege: guv.ertraege,
      summeAufwendungen: guv.aufwendungen,
      jahresueberschuss: guv.jahresueberschuss,
    },
    sachkonten: computeAccountBalances(entries, chart).map(({ number, name, type, position, saldo }) => ({
      konto: number,
      bezeichnung: name,
      typ: type,
      position,
      saldo,
    })),
  }
}
