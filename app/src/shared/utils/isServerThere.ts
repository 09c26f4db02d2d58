/** How long somebody waits at most where a network leads nowhere. */
const longestWaitMs = 3000

let answer: Promise<boolean> | undefined

/**
 * Whether the server answers: browsers also call a network "online" that leads nowhere. The service worker answers
 * requests for the page itself, but not this kind. Many parts of a page may ask at once.
 */
export function isServerThere(): Promise<boolean> {
  answer ??= fetch(window.location.href, {
    method: 'HEAD',
    cache: 'no-store',
    signal: AbortSignal.timeout(longestWaitMs),
  })
    .then(
      () => true,
      () => false,
    )
    .finally(() => {
      answer = undefined
    })
  return answer
}
