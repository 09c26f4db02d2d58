/*
 * Sets up everything the gear list of one project shares: the project id, a view store and the
 * actions that work on both. They go down through a context, from which the tools, the body and
 * the phone composer read. The compatibility check sits in the same context but draws nothing.
 */
import { useMemo, useState } from 'react'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import {
  createGearListStore,
  GearListContext,
  useGearList,
  useGearListView,
} from '../../../hooks/gear-list/gearListView'
import { useCompatibilityCheck } from '../../../hooks/gear-list/useCompatibilityCheck'
import { useGearListActions } from '../../../hooks/gear-list/useGearListActions'
import { Composer } from './Composer'
import { GearListBody } from './GearListBody'
import { GearListDialogs } from './GearListDialogs'
import { GearListTools } from './GearListTools'
import { RowFacts } from './RowFacts'
import { SummaryPanel } from './SummaryPanel'
import './gearList.css'

/** Apart from the tab, so that an edit renders this alone. */
function CompatibilityCheck() {
  const { projectId, view } = useGearList()
  useCompatibilityCheck(projectId, view)
  return null
}

function PhoneComposer() {
  const { view } = useGearList()
  const isPhone = useMediaQuery('(max-width: 767px)')
  // On phones the composer makes way while rows are being reordered or at least one is selected.
  const isBusy = useGearListView(({ isReordering, selected }) => isReordering || selected.size > 0)
  if (!isPhone || isBusy) return null
  // A scan is only asked for here: the category goes into the view store under scanningFor.
  return <Composer onScanRequested={(categoryId) => view.setState({ scanningFor: categoryId })} />
}

export default function GearListTab({ projectId }: ProjectTabProps) {
  // The function itself is passed, not its result, so React calls it once and the store lasts as
  // long as the tab is mounted.
  const [view] = useState(createGearListStore)
  const actions = useGearListActions(projectId, view)
  // A new object on each render would make all readers of the context render again.
  const context = useMemo(() => ({ projectId, view, actions }), [projectId, view, actions])
  return (
    <GearListContext value={context}>
      <RowFacts projectId={projectId}>
        <CompatibilityCheck />
        <div className="gear-list">
          <GearListTools />
          <div className="body">
            <GearListBody />
            <SummaryPanel />
          </div>
          <PhoneComposer />
          <GearListDialogs />
        </div>
      </RowFacts>
    </GearListContext>
  )
}
