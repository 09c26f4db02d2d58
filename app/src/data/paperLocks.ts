import { isFreeToGo, keptYears } from './retention'

interface NumberedPaper {
  status?: string
  /** A request for its number has left a device: from then on it may have one. */
  numberRequestedAt?: string
  issueDate?: string | null
  createdAt?: string
}

interface PaperFields<T> {
  /** The fields that hold what the paper says. */
  contents: readonly (keyof T & string)[]
  /** The fields that the paper gets with its number. */
  issued: readonly (keyof T & string)[]
}

/**
 * What closes in a paper that gets a number when it is sent. Only a draft can be removed. While it waits it is still
 * edited and may become a draft again, until somebody has asked for its number.
 */
export function paperLocks<T extends NumberedPaper>({ contents, issued }: PaperFields<T>) {
  const said: readonly string[] = contents
  const given: readonly string[] = issued
  return {
    isLocked({ status = 'draft', numberRequestedAt, issueDate, createdAt }: T, field: string): boolean {
      if (status === 'draft') return false
      if (field === 'id') return true
      if (field === 'numberRequestedAt') return !!numberRequestedAt
      if (status === 'pending') return !!numberRequestedAt && said.includes(field)
      // Once the law no longer asks for the paper, it may forget whose it was.
      if (field === 'customerSnapshot' && isFreeToGo(issueDate || createdAt, keptYears.agreement))
        return false
      return said.includes(field) || given.includes(field)
    },
    mayReopen: (closed: T, edited: T): boolean =>
      closed.status === 'pending' && !closed.numberRequestedAt && edited.status === 'draft',
  }
}
