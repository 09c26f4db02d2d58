import { type ReactNode, useSyncExternalStore } from 'react'
import { projectDates } from '@/data/collab/fieldGroups/entityIds'
import { useTranslation } from '@/i18n'
import { colleagueOf, useJoinedRoom } from '@/shared/hooks/collab/useProjectRoom'
import { subscribeToNothing } from '@/shared/utils/subscribeToNothing'
import { LockedFieldBadge } from './LockedFieldBadge'

/**
 * Stands beside what follows from the dates of a project: names whoever is changing one of them, meanwhile in place of
 * `children`. Nothing waits for that.
 */
export function WhoChangesDates({ children }: { children?: ReactNode }) {
  const { t } = useTranslation()
  const room = useJoinedRoom()
  const uid = useSyncExternalStore(
    room?.locks.subscribe ?? subscribeToNothing,
    () => room?.locks.findHolderBelow(projectDates)?.uid,
  )
  if (!room || !uid) return children
  const holder = colleagueOf(room, uid)
  const name = holder.displayName ?? t('presence.unknown', 'Someone')
  return (
    <LockedFieldBadge
      isActive
      holder={holder}
      text={t('collab.field.changesDates', '{name} is changing the dates', { name })}
    />
  )
}
