/*
 * Writes the summary of a year as CSV text: a title, the register with its sums and, if anything
 * left in that year, a second table of disposals. The figures arrive ready from summarizeAssets
 * and are only formatted here.
 */
import type { AssetDisposal } from '@/data/records/fixedAssets'
import { germanAmount } from '@/shared/utils/germanAmount'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import type { AssetRegisterRow } from './assetRegister'
import type { AssetSummary } from './assetReport'

/**
 * Keyed by the type of the field, as are the two tables below: a new method, status or reason does
 * not compile until it has a word here.
 */
const methods: Readonly<Record<AssetRegisterRow['method'], string>> = {
  linear: 'linear',
  gwg: 'GWG (Sofortabschreibung)',
}

const statuses: Readonly<Record<AssetRegisterRow['status'], string>> = {
  'not-yet': 'noch nicht angeschafft',
  gwg: 'sofort abgeschrieben',
  active: 'in Abschreibung',
  final: 'letztes Jahr',
  depreciated: 'abgeschrieben',
  disposed: 'ausgeschieden',
}

const reasons: Readonly<Record<AssetDisposal['reason'], string>> = {
  sold: 'Verkauf',
  scrapped: 'Verschrottung',
  withdrawn_private: 'Privatentnahme',
}

/** The register for the tax adviser, and so in German whatever the screen speaks. */
export function assetRegisterToCsv({ year, rows, totals, disposals, disposalTotals }: AssetSummary): string {
  // Heads, rows and sums each have nine cells in the same order; a new column needs a cell in all
  // three, empty where there is nothing to add up.
  const lines: (string | number)[][] = [
    [
      'Wirtschaftsgut',
      'Anschaffungsdatum',
      'AK/HK',
      'Nutzungsdauer (Jahre)',
      'Methode',
      `AfA ${year}`,
      'kumulierte AfA',
      'Restbuchwert',
      'Status',
    ],
    ...rows.map((row) => [
      row.name,
      row.acquisitionDate ?? '',
      germanAmount(row.acquisitionCost),
      row.usefulLifeYears ?? '',
      methods[row.method],
      germanAmount(row.currentYearAfa),
      germanAmount(row.accumulatedAfa),
      germanAmount(row.restbuchwert),
      statuses[row.status],
    ]),
    [
      'Summe',
      '',
      germanAmount(totals.acquisitionCost),
      '',
      '',
      germanAmount(totals.currentYearAfa),
      germanAmount(totals.accumulatedAfa),
      germanAmount(totals.restbuchwert),
      '',
    ],
  ]
  // This table has seven columns of its own, and an empty line parts it from the register. Its
  // book value is the one at disposal, while the register above shows 0 for the same asset.
  if (disposals.length) {
    lines.push(
      [],
      [`Abgänge ${year}`],
      [
        'Wirtschaftsgut',
        'Abgangsdatum',
        'Grund',
        'Veräußerungserlös (netto)',
        'Restbuchwert',
        'Gewinn/Verlust',
        'USt-Satz %',
      ],
      ...disposals.map(({ name, date, reason, proceedsNet, restbuchwert, gainLoss, vatRate }) => [
        name,
        date,
        reasons[reason],
        reason === 'sold' ? germanAmount(proceedsNet) : '',
        germanAmount(restbuchwert),
        germanAmount(gainLoss),
        reason === 'sold' ? vatRate : '',
      ]),
      [
        'Summe',
        '',
        '',
        germanAmount(disposalTotals.proceedsNet),
        germanAmount(disposalTotals.restbuchwert),
        germanAmount(disposalTotals.gainLoss),
        '',
      ],
    )
  }
  // Amounts are written with a decimal comma, so the cells are separated by semicolons.
  return buildCsv([`Anlageverzeichnis ${year}`], lines, { separator: ';' })
}
