import { useMemo, useState } from 'react'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { createGearListStore, GearListContext, useGearList } from '../../../hooks/gear-list/gearListView'
import { useCompatibilityCheck } from '../../../hooks/gear-list/useCompatibilityCheck'
import { useGearListActions } from '../../../hooks/gear-list/useGearListActions'
import { GearListBody } from './GearListBody'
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

export default function GearListTab({ projectId }: ProjectTabProps) {
  const [view] = useState(createGearListStore)
  const actions = useGearListActions(projectId, view)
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
        </div>
      </RowFacts>
    </GearListContext>
  )
}
