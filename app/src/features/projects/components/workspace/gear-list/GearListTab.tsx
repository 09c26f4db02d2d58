import { useMemo, useState } from 'react'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { createGearListStore, GearListContext } from '../../../hooks/gear-list/gearListView'
import { useGearListActions } from '../../../hooks/gear-list/useGearListActions'
import { GearListBody } from './GearListBody'
import { GearListTools } from './GearListTools'
import { RowFacts } from './RowFacts'
import './gearList.css'

export default function GearListTab({ projectId }: ProjectTabProps) {
  const [view] = useState(createGearListStore)
  const actions = useGearListActions(projectId, view)
  const context = useMemo(() => ({ projectId, view, actions }), [projectId, view, actions])
  return (
    <GearListContext value={context}>
      <RowFacts projectId={projectId}>
        <div className="gear-list">
          <GearListTools />
          <div className="body">
            <GearListBody />
          </div>
        </div>
      </RowFacts>
    </GearListContext>
  )
}
