/** Whoever was asked may have decided to stay. */
const longestLeaveMs = 10_000
let leftAt = Number.NEGATIVE_INFINITY

if (typeof window !== 'undefined') {
  window.addEventListener('beforeunload', () => {
    leftAt = Date.now()
  })
}

/**
 * Whether the page gives way to another one. Firefox ends its requests at once then, and a reload because of that
 * would call the other page off.
 */
export const isLeaving = (): boolean => Date.now() - leftAt < longestLeaveMs
