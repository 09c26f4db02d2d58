const pauseMs = 15_000

/** Settles as soon as the network is back, and after a pause: a server that was away comes back without a word. */
export const nextTry = () =>
  new Promise<void>((resolve) => {
    const timer = setTimeout(end, pauseMs)
    function end() {
      clearTimeout(timer)
      globalThis.removeEventListener?.('online', end)
      resolve()
    }
    globalThis.addEventListener?.('online', end) // An assistant's account on the server has no such news.
  })
