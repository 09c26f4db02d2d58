/*
 * Each minute takes waiting news from the database, writes each item as a notification, pushes it
 * to the person's devices and then settles it with the outcome. Items run side by side, and one
 * that fails is logged while the others go on.
 */
import { isNews, newsWords } from '../../common/newsWords'
import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'
import { type PushSubscriptionRow, readPushKeys, sendToDevices } from '../src/functions/pushMessage'

export const admits: Admits = 'service'
/** The local server also runs it as soon as there is news. */
export const everyMinutes = 1

interface News {
  id: number
  user_id: string
  type: string
  local_id: string
  facts: object
  route: string
  /**
   * When false, the notification is stored as already read.
   */
  needs_attention: boolean
  created_at: string
  subscriptions: PushSubscriptionRow[]
}

/** Puts news into the bell of those whom it concerns, and sends it to their devices. */
const tellNews: EdgeFunction = async (_request, { asService, setting }) => {
  const { data, error } = await asService.rpc('take_news')
  if (error) return refuseLike(error)
  const keys = readPushKeys(setting)

  async function tell(news: News) {
    if (!isNews(news.type)) return
    // Which facts fit depends on the type, and the compiler can't pair the two here, hence the
    // cast.
    const words = newsWords[news.type](news.facts as never)
    const { type, local_id, route, needs_attention, created_at } = news
    // A row with the same user_id and local_id is left as it is, so telling the same news again
    // neither doubles it nor marks it unread. The row holds the English words; the devices below
    // get their own language.
    await asService
      .from('user_notifications')
      .upsert(
        {
          user_id: news.user_id,
          notification_type: type,
          local_id,
          created_at,
          read: !needs_attention,
          ...words.en,
          metadata: { facts: news.facts, route },
        },
        { onConflict: 'user_id,local_id', ignoreDuplicates: true },
      )
      .throwOnError()
    const outcome = await sendToDevices(
      news.subscriptions,
      (language) => ({ title: words[language].title, body: words[language].message, tag: local_id, route }),
      keys,
    )
    await asService.rpc('settle_news', { news_id: news.id, ...outcome }).throwOnError()
  }

  const results = await Promise.allSettled((data as News[]).map(tell))
  for (const result of results) {
    if (result.status === 'rejected') console.error('News waits:', result.reason)
  }
  return Response.json({ told: results.filter(({ status }) => status === 'fulfilled').length })
}
export default tellNews
