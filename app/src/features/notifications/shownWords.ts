import { type AppNotification, wordingOf } from '@/data/notifications'

/** Some titles begin with an emoji, for places that show nothing else; here an icon stands before them. */
export function shownWords(notification: AppNotification, speech: Parameters<typeof wordingOf>[1]) {
  const { title, message } = wordingOf(notification, speech)
  return { title: title.replace(/^(\p{Extended_Pictographic}\uFE0F?\s*)+/u, ''), message }
}
