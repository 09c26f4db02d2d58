import { useMemo, useState } from 'react'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { createGearListStore, GearListContext } from '../../../hooks/gear-list/gearListView'
import { GearListBody } from './GearListBody'
import { GearListTools } from './GearListTools'
import { ProviderNames } from './ProviderNames'
import './gearList.css'

export default function GearListTab({ projectId }: ProjectTabProps) {
  const [view] = useState(() => createGearListStore())
  const context = useMemo(() => ({ projectId, view }), [projectId, view])
  return (
    <GearListContext value={context}>
      <ProviderNames projectId={projectId}>
        <div className="gear-list">
          <GearListTools />
          <div className="body">
            <GearListBody />
          </div>
        </div>
      </ProviderNames>
    </GearListContext>
  )
}
