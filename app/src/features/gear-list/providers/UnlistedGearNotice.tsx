import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { listAgreedGear, useBorrowedGear, useGearRequests } from '@/core/gear-requests'
import { findUnlisted, isLentOut, statusNowOf } from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useGearList } from '../gearListView'
import './UnrequestedGearNotice.css'

/** Gear that its owner lends and charges by an agreement, though the list doesn't have it: added there, or taken off here. */
export function UnlistedGearNotice() {
  const { t, tPlural } = useTranslation()
  const { id: projectId } = useGearList().holder
  const { canEdit } = useProjectAccess(projectId)
  const borrowed = useBorrowedGear(projectId)
  const { own } = useGearRequests(false) // Who follows their requests has them already.
  const missing = useMemo(
    () =>
      own
        .filter((request) => request.project_id === projectId && isLentOut({ status: statusNowOf(request) }))
        .map((request) => {
          const lists = { categories: [...borrowed], temporaryGear: [] }
          const unlisted = findUnlisted(lists, request)
          return { request, items: unlisted.map(({ item, units }) => `${units}× ${item.item_label}`) }
        })
        .filter(({ items }) => items.length),
    [own, projectId, borrowed],
  )
  return missing.map(({ request, items }) => (
    <Notice
      key={request.id}
      tone="warning"
      className="unrequested-gear"
      title={tPlural('gearRequest.unlisted', items.length, {
        one: '{count} agreed item is not on this list',
        other: '{count} agreed items are not on this list',
      })}
      actions={
        canEdit && (
          <Button size="sm" onClick={() => listAgreedGear(request)}>
            {t('gearRequest.addToList', 'Add to gear list')}
          </Button>
        )
      }
    >
      {t(
        'gearRequest.unlistedText',
        '{name} lends and charges it all the same: {items}. Add it, or say that you don’t need it.',
        { name: request.owner_name ?? '', items: items.join(', ') },
      )}
    </Notice>
  ))
}
