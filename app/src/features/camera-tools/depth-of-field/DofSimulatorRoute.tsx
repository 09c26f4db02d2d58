/*
 * Draws the depth of field page from one setup that useToolSetup holds, with a change function
 * that takes either some new figures or a function of the setup before. Whether `compared` is null
 * decides between the single simulator and two setups side by side. The menu turns the comparison
 * on and off and opens the presets, which hand their choice back through the same change function.
 */
import { Bookmark, Columns2 } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { useTranslation } from '@/i18n'
import { ToolPage, useToolSetup } from '../kit'
import { Comparison } from './Comparison'
import { dofTool } from './dofSetup'
import { PresetsDialog } from './presets/PresetsDialog'
import { closedDown } from './rings/ringMarks'
import { Simulator } from './Simulator'
import { useDofPaper } from './useDofPaper'
import { useDofTexts } from './useDofTexts'
import './DofSimulatorRoute.css'

const head = {
  name: 'Depth of Field Simulator',
  path: '/tools/dof-simulator',
  description:
    'Calculate depth of field, hyperfocal distance, and field of view for cinema cameras and lenses.',
  keywords: 'depth of field, DoF calculator, hyperfocal distance, cinema camera, field of view',
}

export default function DofSimulatorRoute() {
  const { t } = useTranslation()
  const { setup, change, makeLink } = useToolSetup(dofTool)
  const [isChoosing, setIsChoosing] = useState(false)
  const { compared } = setup
  useDofPaper(setup)
  const { common } = useDofTexts()
  const isComparing = compared !== null
  const closePresets = useCallback(() => setIsChoosing(false), [])
  // The handlers get the setup from `change` and don't close over it, so the list needn't be
  // rebuilt with each turn of a ring, only when a comparison starts or ends or when `t` or
  // `change` is another function.
  const menu = useMemo(
    () => [
      { label: t('dof.presets', 'Presets'), icon: Bookmark, onSelect: () => setIsChoosing(true) },
      {
        label: t('dof.compare', 'Compare'),
        icon: Columns2,
        checked: isComparing,
        closes: true,
        // The second side starts with the same lens and focal length, and with the stop that
        // closedDown gives for the present one. Choosing the item again sets null, which drops the
        // second setup: a later comparison starts from a new copy.
        onSelect: () =>
          change(({ compared, lens, focalLength, aperture }) => ({
            compared: compared ? null : { lens, focalLength, aperture: closedDown(aperture) },
          })),
      },
    ],
    [t, change, isComparing],
  )
  return (
    <ToolPage
      tour="dof-simulator"
      title={t('navigation.pages.dofSimulator', 'Depth of Field')}
      subtitle={isComparing ? common(setup) : undefined}
      documentTitle={t('tools.dof.title', 'Depth of Field Simulator')}
      head={head}
      makeLink={makeLink}
      menu={menu}
      className="dof"
    >
      {compared ? (
        <Comparison setup={setup} compared={compared} onChange={change} />
      ) : (
        <Simulator setup={setup} onChange={change} />
      )}
      <PresetsDialog
        isOpen={isChoosing}
        // While the dialog is closed, it has nothing to do with the rings.
        setup={isChoosing ? setup : dofTool.defaults}
        onUse={change}
        onClose={closePresets}
      />
    </ToolPage>
  )
}
