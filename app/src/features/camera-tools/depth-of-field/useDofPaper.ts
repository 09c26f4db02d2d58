/*
 * Gathers what the depth-of-field page says into a document and registers its export with the
 * page. Each setup goes through summaryOf, which calculates it, words the results with the shared
 * texts and adds a table of limits for a fixed row of focus distances. Two compared setups give
 * two such summaries under one heading.
 */
import { calculateDof } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { nowIso } from '@/shared/utils/plain'
import { useLengths } from '../kit'
import type { DofPage, DofSetup } from './dofSetup'
import { useLensLimits } from './rings/LensRings'
import { useDofTexts } from './useDofTexts'

/** Where people stand, in metres and in feet. */
const distances = {
  metric: [1, 1.5, 2, 2.5, 3, 4, 5, 7, 10, 15, 20, 30],
  imperial: [3, 4, 5, 6, 8, 10, 12, 15, 20, 30, 50, 100].map((feet) => feet * 0.3048),
}

/** Offers the summary of the page as a PDF: both setups while two are compared. */
export function useDofPaper({ compared, ...setup }: DofPage): void {
  const { t } = useTranslation()
  const { units, measure, text } = useLengths()
  const texts = useDofTexts()
  const { lenses } = useLensLimits(setup.lens)
  // The trim removes the trailing space when a measure comes without a unit.
  const written = ({ value, unit }: ReturnType<typeof measure>) => `${value} ${unit}`.trim()
  const labels = {
    focus: t('dof.focus', 'Focus'),
    sharp: t('dof.sharp', 'Sharp'),
    from: t('dof.from', 'From'),
    to: t('dof.to', 'To'),
  }
  // Gives near limit, far limit and total depth, in this order; summaryOf unpacks them by position
  // and the chart sets its headings to match.
  const limitsOf = (setup: DofSetup) => {
    const result = calculateDof(setup)
    // Three dashes, so that a row of the chart keeps its columns.
    if (result.isTooClose) return ['–', '–', '–']
    const { near, far, total } = result.exact
    return [
      written(texts.limit(result, near)),
      written(texts.limit(result, far)),
      written(measure(total)),
    ] as const
  }

  // The chart reuses the same setup with nothing but the focus distance replaced, so its rows
  // differ from the facts above them by distance alone.
  const summaryOf = (setup: DofSetup) => {
    // Without a lens of that name the squeeze is undefined.
    const result = calculateDof(setup, lenses.find(({ name }) => name === setup.lens)?.squeeze)
    const [from, to, sharp] = limitsOf(setup)
    const { exact, rawHyperfocal, isTooClose } = result
    // A missing or empty value gives an empty list, so the label stays without a figure.
    const fact = (label: string, value: string | undefined, remark?: string) => ({
      label,
      values: value ? [value] : [],
      remark,
    })
    return {
      title: texts.lens(setup),
      facts: [
        fact(labels.focus, written(texts.focus(setup.focusDistance))),
        fact(
          labels.sharp,
          sharp,
          isTooClose ? t('dof.tooClose', 'Too close for this lens') : texts.shares(result),
        ),
        fact(labels.from, from, isTooClose ? undefined : texts.frontShare(result)),
        fact(labels.to, to, isTooClose ? undefined : texts.rearShare(result)),
      ],
      details: [
        fact(t('dof.hyperfocal', 'Hyperfocal'), text(rawHyperfocal * 1000)),
        fact(t('dof.angle', 'Angle of view'), exact.hFovDegrees ? texts.angles(result) : undefined),
        fact(t('dof.lightLost', 'Light lost'), texts.lost(result)),
        fact(t('dof.coc', 'Circle of confusion'), `${texts.coc(exact.coc)} mm`),
      ],
      chart: [
        [labels.focus, labels.from, labels.to, labels.sharp],
        ...distances[units].map((focusDistance) => [
          text(focusDistance * 1000),
          ...limitsOf({ ...setup, focusDistance }),
        ]),
      ],
    }
  }

  usePageExport({
    paper: {
      label: t('dof.exportPdf', 'Export summary'),
      // The compared fields are laid over the page's own setup, so whatever they don't name is
      // shared by both. The heading leaves the lens out while comparing, and empty parts are
      // dropped before joining. The first ten characters of the ISO time put the date into the
      // file name.
      make: (exportPdf) =>
        exportPdf(
          'dofSummary',
          {
            kind: t('navigation.pages.dofSimulator', 'Depth of Field'),
            camera: [setup.camera, setup.sensorMode, !compared && setup.lens].filter(Boolean).join(' · '),
            setups: [setup, ...(compared ? [{ ...setup, ...compared }] : [])].map(summaryOf),
          },
          `dof-summary-${nowIso().slice(0, 10)}`,
        ),
    },
  })
}
