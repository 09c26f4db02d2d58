import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import { describeFigures, formatRuntime, formatWatts } from '@/data/devices'
import { getBlobFromGenerator, loadPdfGenerator, pdfRuns } from '@/data/pdf'
import { packageDiagramImage } from '@/data/pdf/briefing/diagram'
import type { Translate } from '@/i18n'
import { diagramLegend } from '@/shared/components/diagram'
import { powerStatuses } from '@/shared/components/power'
import { reportWarn } from '@/shared/services/logger'
import { formatDate } from '@/shared/utils/dates'
import { BRAND_NAVY, SLATE_300, SLATE_500, SLATE_900 } from '@/shared/utils/pdfColors'
import type { DeviceCatalog } from '@/types'
import type { PowerCalculator } from './usePowerCalculatorState'

type Plan = Pick<PowerCalculator, 'devices' | 'power' | 'cameraPackage'>

const fact = (label: string, value: string): Content => ({
  stack: [
    { text: pdfRuns(label), fontSize: 7.5, color: SLATE_500 },
    { text: pdfRuns(value), fontSize: 16, bold: true },
  ],
})

/** One page: the answer, what it is made of, and how it is cabled. */
export function buildPowerDocument(
  t: Translate,
  { devices, power, cameraPackage }: Plan,
  diagram: string | null,
): TDocumentDefinitions {
  const { pinStatus, dtapStatus, dtapAvailable } = powerStatuses(t, power)
  const figures = describeFigures(t, power)
  const title = t('powerCalculator.pdfTitle', 'Power Plan')
  const lines = [pinStatus.text, dtapAvailable && dtapStatus.text, figures.missing, figures.estimated]
  const content: Content[] = [
    {
      columns: [
        { text: pdfRuns(title), fontSize: 22, bold: true, color: BRAND_NAVY },
        { text: formatDate(new Date()), alignment: 'right', color: SLATE_500, margin: [0, 10, 0, 0] },
      ],
      margin: [0, 0, 0, 14],
    },
    {
      columns: [
        fact(t('powerSummary.totalDraw', 'Total Draw'), `${formatWatts(power.totalWatts)} W`),
        fact(
          t('powerSummary.metric.runtime', 'Runtime'),
          power.runtimeHours === undefined ? '–' : formatRuntime(power.runtimeHours),
        ),
        fact(t('powerSummary.metric.batteryCount', 'Batteries (10h)'), `${power.batteriesNeeded ?? '–'}`),
      ],
      margin: [0, 0, 0, 12],
    },
    { text: pdfRuns(cameraPackage.battery ?? ''), bold: true, margin: [0, 0, 0, 4] },
    ...lines.filter(Boolean).map((line) => ({ text: pdfRuns(line), margin: [0, 0, 0, 2] }) as Content),
    {
      margin: [0, 14, 0, 14],
      layout: { hLineColor: () => SLATE_300, vLineWidth: () => 0, hLineWidth: () => 0.5 },
      table: {
        headerRows: 1,
        widths: [24, '*', 60],
        body: [
          [
            '',
            { text: pdfRuns(t('powerSummary.devices', 'Devices')), color: SLATE_500 },
            { text: 'W', alignment: 'right', color: SLATE_500 },
          ],
          ...devices.map(({ name, quantity, watts }) => [
            { text: `${quantity}×`, bold: true, alignment: 'right' as const },
            { text: pdfRuns(name) },
            { text: watts === undefined ? '–' : formatWatts(watts * quantity), alignment: 'right' as const },
          ]),
        ],
      },
    },
    ...(diagram ? [{ image: diagram, fit: [515, 320] as [number, number] }] : []),
  ]
  return {
    info: { title },
    pageSize: 'A4',
    pageMargins: [40, 40, 40, 40],
    defaultStyle: { font: 'Ubuntu', fontSize: 9.5, color: SLATE_900 },
    content,
  }
}

export async function createPowerPdf(t: Translate, plan: Plan, catalog: DeviceCatalog | null): Promise<Blob> {
  const [generator, diagram] = await Promise.all([
    loadPdfGenerator(),
    packageDiagramImage(plan.cameraPackage, catalog, undefined, undefined, {
      title: '',
      legend: diagramLegend(t),
    }).catch((error) => {
      // The figures are worth a page of their own.
      reportWarn({ message: 'The connection diagram was left out of the PDF', error, source: 'powerPdf' })
      return null
    }),
  ])
  return getBlobFromGenerator(generator.createPdf(buildPowerDocument(t, plan, diagram)))
}
