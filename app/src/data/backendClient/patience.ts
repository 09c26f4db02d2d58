const shortestWaitMs = 60_000
const slowestCharactersPerMs = 20

/** Ends a request that hangs: it would hold up all that come after it. */
export const patience = (characters = 0) =>
  AbortSignal.timeout(Math.max(shortestWaitMs, Math.ceil(characters / slowestCharactersPerMs)))
