import { useEffect } from 'react'
import { offloadsOfCard } from '@/core/data-management'
import type { Offload } from '@/data/records/offloads'
import type { CardWithState } from './useDayCards'

/** What was told of a copy that failed waits for nobody once its card is safe. */
export function useSettledWarnings(cards: readonly CardWithState[], offloads: readonly Offload[]): void {
  const safe = cards.filter(({ standing }) => standing === 'safe')
  const copies = safe.flatMap(({ card }) => offloadsOfCard(card, offloads).map(({ id }) => id)).join('\n')
  useEffect(() => {
    if (!copies) return
    const news = copies.split('\n').map((id) => `offload_${id}_`)
    void import('@/data/notifications').then(({ notificationCenterService }) =>
      notificationCenterService.markAllAsRead(({ id }) => news.some((start) => id.startsWith(start))),
    )
  }, [copies])
}
