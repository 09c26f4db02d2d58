import { useEffect } from 'react'
import { renewHashes, suggestAgain } from '@/core/banking'
import { reportWarn } from '@/shared/services/logger'

/** How long looking for proposals waits for the page, in milliseconds. */
const patience = 3000

/** What older payments lack, such as proposals for documents that came later: looked for once the page stands. */
export function useLateWork(): void {
  useEffect(() => {
    renewHashes().catch((error: unknown) =>
      // The next visit tries again.
      reportWarn({ message: 'Bank lines keep their older hashes', error, source: 'BankingRoute' }),
    )
  }, [])
  useEffect(() => {
    const leaving = new AbortController()
    // The page comes first, and what somebody does there at once.
    const waiting = setTimeout(() => {
      suggestAgain(leaving.signal).catch((error: unknown) => {
        if (!leaving.signal.aborted)
          reportWarn({ message: 'No proposals for older payments', error, source: 'BankingRoute' })
      })
    }, patience)
    return () => {
      clearTimeout(waiting)
      leaving.abort()
    }
  }, [])
}
