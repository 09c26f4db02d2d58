import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useRequestStates } from '@/core/gear-requests'
import { useAppStateShallow } from '@/core/state'
import { collectUnrequestedCrewGear } from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { useGearList } from '../gearListView'
import { isBorrowed } from './useRequestLook'
import './UnrequestedGearNotice.css'

/** Gear of connections that the plan counts on, though nobody has asked them. */
export function UnrequestedGearNotice() {
  const { t } = useTranslation()
  const { projectId } = useGearList()
  const categories = useAppStateShallow(({ projects }) => {
    const project = projects.find(({ id }) => id === projectId)
    return [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].filter(isBorrowed)
  })
  const { isShared } = useProjectAccess(projectId)
  // Of a shared project a colleague may have asked: only they and the owner know.
  const states = useRequestStates(projectId, categories.length > 0 && !isShared)
  const { count, groups } = useMemo(
    () => collectUnrequestedCrewGear(categories, states),
    [categories, states],
  )
  if (!count || isShared) return null
  const names = groups.map(({ ownerName }) => ownerName).filter(Boolean)
  return (
    <Notice
      tone="warning"
      className="unrequested-gear"
      title={t('gearRequest.unrequested', '{count} crew-provided item(s) not yet requested', { count })}
    >
      {t(
        'gearRequest.unrequestedText',
        'These items are assigned to a connected crew member but no official sub-rental request has been sent yet. Open each item’s provider menu to send the request.',
      )}
      {names.length > 0 && (
        <p>{t('gearRequest.providers', 'Providers: {names}', { names: names.join(', ') })}</p>
      )}
    </Notice>
  )
}
