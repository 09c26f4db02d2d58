import { getOwnerUid, subscribeToOwner } from '@/data/auth'

/** Customers answer while their seller is somewhere else in the application, or away. */
export default function startQuoteAnswers(): void {
  let followed: string | null = null
  let stop: Promise<() => void> | null = null
  const look = () => {
    const uid = getOwnerUid()
    if (uid === followed) return
    followed = uid
    void stop?.then((end) => end())
    stop = uid
      ? import('./followQuoteAnswers').then(({ followQuoteAnswers }) => followQuoteAnswers(uid))
      : null
  }
  subscribeToOwner(look)
  look()
}
