import { fetchFunction } from '@/data/auth'
import type { FunctionsClient } from '@/data/quotes/public/functionsClient'

const longestWait = 30_000

/** In place of the large client, which would keep somebody on a phone waiting for what only accounts need. */
export const customerClient: FunctionsClient = {
  functions: {
    async invoke(name, { body }) {
      const answer = await fetchFunction(name, { body, timeout: longestWait })
      return answer.ok
        ? { data: await answer.json(), error: null }
        : { data: null, error: { message: `HTTP ${answer.status}`, context: answer } }
    },
  },
}
