import { subscribeToChanges } from '@/core/records'
import { getAppState } from '@/core/state'
import { translate } from '@/i18n'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { showToast } from '@/shared/services/showToast'

/** Reminds of things that never came back from a shoot, on the seventh day. */
export default async function watchOverdueReturns(): Promise<void> {
  const { announceOverdue, createNoticeBoard, findMissingItems, subscribeToReturnLists } = await import(
    '@/data/checklists'
  )
  const board = createNoticeBoard(({ projectId, name, dayCount }) =>
    showToast({
      type: 'warning',
      persist: true,
      message: translate(
        'checklists.missing.overdue',
        '{item} has been missing for {n} days — invoice it now',
        {
          item: name,
          n: dayCount,
        },
      ),
      action: {
        label: translate('checklists.missing.open', 'Open return'),
        onClick: () => location.assign(`/project/${projectId}?tab=budget`),
      },
    }),
  )
  const look = () => {
    const { projects, ownedGear, userRentalHouses } = getAppState()
    announceOverdue(
      findMissingItems({
        projects: projects.filter(({ deletedAt }) => !deletedAt),
        ownedGear,
        rentalHouses: userRentalHouses,
      }),
      board,
    )
  }
  look()
  subscribeToClock(look)
  subscribeToReturnLists(look)
  subscribeToChanges((changes) => {
    if (changes.some(({ key }) => key === 'projects')) look()
  })
}
