import { subscribeToChanges } from '@/core/records'
import { type BankTransactionLink, bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { reportWarn } from '@/shared/services/logger'

/** A download brings many at once. */
const pause = 500

/** Another device may have linked a payment to the same document: what was paid of it is then added up anew. */
export default function startBanking(): void {
  let waiting: BankTransactionLink[] = []
  const follow = async () => {
    const links = waiting
    waiting = []
    const { settleReceived } = await import('@/core/banking')
    await settleReceived(links)
  }
  subscribeToChanges((changes, { received }) => {
    if (!received) return
    const arrived = changes.flatMap(({ key, before, after }) =>
      key === bankTransactionLinks.key ? [(after ?? before) as BankTransactionLink] : [],
    )
    if (!arrived.length) return
    if (!waiting.length)
      setTimeout(
        () =>
          void follow().catch((error: unknown) =>
            reportWarn({ message: 'Received payments were not added up', error, source: 'startBanking' }),
          ),
        pause,
      )
    waiting.push(...arrived)
  })
}
