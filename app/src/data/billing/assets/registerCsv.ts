import type { AssetDisposal } from '@/data/records/fixedAssets'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import type { AssetRegisterRow } from './assetRegister'
import type { AssetSummary } from './assetReport'

const methods: Readonly<Record<AssetRegisterRow['method'], string>> = {
  linear: 'linear',
  gwg: 'GWG (Sofortabschreibung)',
}

const statuses: Readonly<Record<AssetRegisterRow['status'], string>> = {
  invalid: 'unvollständig',
  'not-yet': 'noch nicht angeschafft',
  gwg: 'sofort abgeschrieben',
  'written-off': 'abgeschrieben',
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

const money = (amount: number) => amount.toFixed(2).replace('.', ',')

/** The register for the tax adviser, and so in German whatever the screen speaks. */
export function assetRegisterToCsv({ year, rows, totals, disposals, disposalTotals }: AssetSummary): string {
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
      money(row.acquisitionCost),
      row.usefulLifeYears ?? '',
      methods[row.method],
      money(row.currentYearAfa),
      money(row.accumulatedAfa),
      money(row.restbuchwert),
      statuses[row.status],
    ]),
    [
      'Summe',
      '',
      money(totals.acquisitionCost),
      '',
      '',
      money(totals.currentYearAfa),
      money(totals.accumulatedAfa),
      money(totals.restbuchwert),
      '',
    ],
  ]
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
        reason === 'sold' ? money(proceedsNet) : '',
        money(restbuchwert),
        money(gainLoss),
        reason === 'sold' ? vatRate : '',
      ]),
      [
        'Summe',
        '',
        '',
        money(disposalTotals.proceedsNet),
        money(disposalTotals.restbuchwert),
        money(disposalTotals.gainLoss),
        '',
      ],
    )
  }
  return buildCsv([`Anlageverzeichnis ${year}`], lines, { separator: ';' })
}
