/*
 * Binds the gear list to one project, by making a holder from its id and filling the places above
 * the list and for notices.
 */
import { useMemo } from 'react'
import { projectHolder } from '@/core/projects/gearHolders'
import { TourNotice } from '@/shared/components/TourNotice'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { WaitingSet } from './adding/WaitingSet'
import { CommentLink } from './CommentLink'
import { DeletedComments } from './DeletedComments'
import { GearList } from './GearList'
import { UnlistedGearNotice } from './providers/UnlistedGearNotice'
import { UnrequestedGearNotice } from './providers/UnrequestedGearNotice'

export default function GearListTab({ projectId }: ProjectTabProps) {
  // The holder stays the same object until the project id changes, so a redraw of the tab does not
  // look like a different list.
  const holder = useMemo(() => projectHolder(projectId), [projectId])
  return (
    <GearList
      holder={holder}
      above={
        <>
          <CommentLink />
          <TourNotice tourId="gear-list" />
          <WaitingSet />
        </>
      }
      notices={
        <>
          <UnrequestedGearNotice />
          <UnlistedGearNotice />
          <DeletedComments />
        </>
      }
    />
  )
}
