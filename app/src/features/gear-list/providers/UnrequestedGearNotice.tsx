import { useMemo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useColleagues } from '@/core/collab/useColleagues'
import { useBorrowedGear, useRequestStates } from '@/core/gear-requests'
import {
  collectRefusedCrewGear,
  collectUnrequestedCrewGear,
  type UnrequestedGear,
} from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useGearList } from '../gearListView'
import { isWithinReach } from './useRequestLook'
import './UnrequestedGearNotice.css'

type Groups = UnrequestedGear['groups']

const countOf = (groups: Groups) => groups.reduce((sum, { items }) => sum + items.length, 0)

const namesOf = (groups: Groups) =>
  groups
    .flatMap(({ ownerName, items }) =>
      items.map(({ label }) => (ownerName ? `${label} (${ownerName})` : label)),
    )
    .join(', ')

/** Gear of connections that the plan counts on, though nobody has asked them, or they have said no. */
export function UnrequestedGearNotice() {
  const { t, tPlural } = useTranslation()
  const { id: projectId } = useGearList().holder
  const categories = useBorrowedGear(projectId)
  const { isShared } = useProjectAccess(projectId)
  const known = useRequestStates(projectId, categories.length > 0 && !isShared)
  // Of a shared project a colleague may have asked: only they and the owner know, and the list says who has refused.
  const states = isShared ? undefined : known
  const colleagues = useColleagues(categories.length > 0 && !isShared)
  const { unrequested, refused } = useMemo(
    () => ({
      unrequested: collectUnrequestedCrewGear(categories, states),
      refused: collectRefusedCrewGear(categories, states),
    }),
    [categories, states],
  )
  const canBeAsked = ({ ownerId }: Groups[number]) => isWithinReach(ownerId, colleagues)
  const open = unrequested.groups.filter(canBeAsked)
  const outOfReach = unrequested.groups.filter((group) => !canBeAsked(group))
  const names = open.map(({ ownerName }) => ownerName).filter(Boolean)
  return (
    <>
      {refused.count > 0 && (
        <Notice
          tone="warning"
          className="unrequested-gear"
          title={tPlural('gearRequest.refusedGear', refused.count, {
            one: '{count} borrowed item will not come',
            other: '{count} borrowed items will not come',
          })}
        >
          {t('gearRequest.refusedText', 'Choose another provider: {items}', {
            items: namesOf(refused.groups),
          })}
        </Notice>
      )}
      {outOfReach.length > 0 && (
        <Notice
          tone="warning"
          className="unrequested-gear"
          title={tPlural('gearRequest.outOfReach', countOf(outOfReach), {
            one: '{count} item belongs to somebody you are not connected with',
            other: '{count} items belong to people you are not connected with',
          })}
        >
          {t('gearRequest.outOfReachText', 'Connect with them first, or choose another provider: {items}', {
            items: namesOf(outOfReach),
          })}
        </Notice>
      )}
      {open.length > 0 && (
        <Notice
          tone="warning"
          className="unrequested-gear"
          title={t('gearRequest.unrequested', '{count} crew-provided item(s) not yet requested', {
            count: countOf(open),
          })}
          actions={open.map((group) => <AskButton key={group.ownerId} {...group} />)}
        >
          {t(
            'gearRequest.unrequestedText',
            'These items are assigned to a connected crew member but no official sub-rental request has been sent yet. Open each item’s provider menu to send the request.',
          )}
          {names.length > 0 && (
            <p>{t('gearRequest.providers', 'Providers: {names}', { names: names.join(', ') })}</p>
          )}
        </Notice>
      )}
    </>
  )
}

/** Knows whom to ask, and for what. */
function AskButton({ ownerId, ownerName }: Groups[number]) {
  const { t } = useTranslation()
  const { view } = useGearList()
  return (
    <Button size="sm" onClick={() => view.setState({ request: { ownerId, ownerName } })}>
      {ownerName
        ? t('gearRequest.askWho', 'Ask {name}', { name: ownerName })
        : t('gearRequest.askShort', 'Request')}
    </Button>
  )
}
