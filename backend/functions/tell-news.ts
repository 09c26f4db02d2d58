import { isNews, newsWords } from '../../common/newsWords'
import type { ReadSetting } from '../src/environment'
import { type Admits, type EdgeFunction, refuseLike } from '../src/functions/edgeFunction'
import { type PushKeys, sendPushMessage } from '../src/functions/pushMessage'

export const admits: Admits = 'service'
/** The local server also runs it as soon as there is news. */
export const everyMinutes = 1

interface Subscription {
  endpoint: string
  subscription_json: string
  language: 'en' | 'de'
}

interface News {
  id: number
  user_id: string
  type: string
  local_id: string
  facts: object
  route: string
  needs_attention: boolean
  created_at: string
  subscriptions: Subscription[]
}

/** Puts news into the bell of those whom it concerns, and sends it to their devices. */
const tellNews: EdgeFunction = async (_request, { asService, setting }) => {
  const { data, error } = await asService.rpc('take_news')
  if (error) return refuseLike(error)
  const keys = readKeys(setting)

  async function tell(news: News) {
    if (!isNews(news.type)) return
    const words = newsWords[news.type](news.facts as never)
    const { type, local_id, route, needs_attention, created_at } = news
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
    const deliveries = await Promise.all(
      (keys ? news.subscriptions : []).map(async ({ endpoint, subscription_json, language }) => {
        const { title, message } = words[language]
        const push = { title, body: message, tag: local_id, route }
        return { endpoint, delivery: await sendPushMessage(subscription_json, push, keys as PushKeys) }
      }),
    )
    const having = (wanted: string) =>
      deliveries.filter(({ delivery }) => delivery === wanted).map(({ endpoint }) => endpoint)
    await asService
      .rpc('settle_news', { news_id: news.id, unreached: having('unreached'), gone: having('gone') })
      .throwOnError()
  }

  const results = await Promise.allSettled((data as News[]).map(tell))
  for (const result of results) {
    if (result.status === 'rejected') console.error('News waits:', result.reason)
  }
  return Response.json({ told: results.filter(({ status }) => status === 'fulfilled').length })
}
export default tellNews

function readKeys(setting: ReadSetting): PushKeys | null {
  const publicKey = setting('PUSH_PUBLIC_KEY')
  const privateKey = setting('PUSH_PRIVATE_KEY')
  if (!publicKey || !privateKey) return null
  const origin = setting('PUBLIC_ORIGIN') ?? ''
  const subject = origin.startsWith('https:') ? origin : 'mailto:no-reply@localhost'
  return { publicKey, privateKey, subject }
}
