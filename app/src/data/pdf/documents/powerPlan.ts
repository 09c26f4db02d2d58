/*
 * Lays out a power calculation as a paper: headline figures, remarks, a device table with its
 * total, and the cabling diagram. Total, runtime and battery count arrive worked out in the
 * summary; only the watts of a device row are multiplied here. Helpers supply the status texts,
 * the SVG and the page frame, and build puts their results in order.
 */
import type { PowerSummary } from '@/data/devices'
import { describeFigures, formatRuntime, formatWatts, judgedText, powerStatuses } from '@/data/devices'
import type { PackageDiagram } from '../briefing/diagram'
import { diagramLegend } from '../briefing/diagram/diagramDrawing'
import { diagramSvg } from '../briefing/diagram/diagramSvg'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'

export interface PowerPlanData {
  /**
   * Watts are those of one unit, and the row multiplies them: 2 devices at 15 W are listed with
   * 30. An undefined value prints as a dash, while 0 is formatted like other numbers.
   */
  devices: { name: string; quantity: number; watts?: number }[]
  /**
   * Its totalWatts fills both the first fact and the last table row. It is not summed from the
   * rows here, so the caller has to derive both from the same devices.
   */
  power: PowerSummary
  camera?: string
  battery?: string
  diagram: PackageDiagram
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    powerPlan: PowerPlanData
  }
}

/** One page: the answer, what it is made of, and how it is cabled. */
const powerPlan: PdfDocument<PowerPlanData> = {
  build: ({ devices, power, camera, battery, diagram }, paper) => {
    const { t } = paper
    const kind = t('powerCalculator.pdfTitle', 'Power Plan')
    const { pinStatus, dtapStatus, dtapAvailable } = powerStatuses(t, power)
    const { missing, estimated } = describeFigures(t, power)
    // The second verdict counts only while dtapAvailable holds. Falsy entries are dropped, so a
    // missing remark leaves no blank line in the stack.
    const remarks = [
      judgedText(t, pinStatus),
      dtapAvailable ? judgedText(t, dtapStatus) : '',
      missing,
      estimated,
    ].filter(Boolean)
    // A falsy result leaves the picture out together with its margin. Otherwise it is scaled to
    // fit within 515 by 420 points.
    const svg = diagramSvg(diagram, { title: '', legend: diagramLegend(t) })
    // The test is for undefined, so a runtime of 0 is still formatted and doesn't turn into a
    // dash.
    const runtime = power.runtimeHours === undefined ? '–' : formatRuntime(power.runtimeHours)
    return paperDocument(paper, {
      kind,
      title: camera || kind,
      subtitle: battery,
      content: [
        ...paperFacts(
          paper,
          [
            {
              label: t('powerSummary.totalDraw', 'Total Draw'),
              values: [`${formatWatts(power.totalWatts)} W`],
            },
            { label: t('powerSummary.metric.runtime', 'Runtime'), values: [runtime] },
            {
              label: t('powerSummary.metric.batteryCount', 'Batteries (10h)'),
              values: [`${power.batteriesNeeded ?? '–'}`],
            },
          ],
          16,
        ),
        { stack: remarks, lineHeight: 1.2, margin: [0, 0, 0, 12] },
        paperTable(
          paper,
          [{ title: t('powerSummary.devices', 'Devices') }, { title: 'W', width: 60, align: 'right' }],
          devices.map(({ name, quantity, watts }) => [
            { text: [{ text: `${quantity}× `, bold: true }, name] },
            watts === undefined ? '–' : formatWatts(watts * quantity),
          ]),
          [['', formatWatts(power.totalWatts)]],
        ),
        ...(svg
          ? [
              {
                svg,
                fit: [515, 420] as [number, number],
                margin: [0, 8, 0, 0] as [number, number, number, number],
              },
            ]
          : []),
      ],
    })
  },
}
export default powerPlan
