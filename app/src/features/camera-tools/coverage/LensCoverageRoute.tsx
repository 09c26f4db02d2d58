/*
 * Puts the lens coverage page together: fields, verdict and the list of lenses share one setup
 * from useToolSetup. Edits in the fields and clicks in the list go through the same change
 * function, and the new setup flows down again to all three.
 */
import { useTranslation } from '@/i18n'
import { useSettled } from '@/shared/hooks/ui/useSettled'
import { ToolColumns, ToolPage, useToolSetup } from '../kit'
import { CoverageFields } from './CoverageFields'
import { CoverageResult } from './CoverageResult'
import { CoveringLenses } from './CoveringLenses'
import { coverageTool, sensorCircleOf } from './coverageSetup'

const head = {
  name: 'Lens Coverage Tool',
  path: '/tools/lens-coverage',
  description: 'Check sensor coverage for cinema lenses. Visualize image circles against sensor formats.',
  keywords: 'lens coverage, cinema lens, sensor format, image circle, Arri, RED, Sony',
}

export default function LensCoverageRoute() {
  const { t } = useTranslation()
  const { setup, change, makeLink } = useToolSetup(coverageTool)
  // Only the list gets this settled value, as it rates the whole catalogue for a new size. The
  // verdict and the drawing take setup directly.
  const sensorCircleMm = useSettled(sensorCircleOf(setup))
  return (
    <ToolPage
      tour="lens-coverage"
      title={t('navigation.pages.lensCoverage', 'Lens Coverage')}
      head={head}
      withoutUnits
      makeLink={makeLink}
    >
      <ToolColumns
        result={<CoverageResult setup={setup} />}
        more={<CoveringLenses sensorCircleMm={sensorCircleMm} chosen={setup.lens} change={change} />}
      >
        <CoverageFields setup={setup} change={change} />
      </ToolColumns>
    </ToolPage>
  )
}
