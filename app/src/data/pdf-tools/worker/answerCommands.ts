import { commands } from './commands'

type Post = (reply: Record<string, unknown>, buffers: ArrayBuffer[]) => void

/** The buffers in an answer: they are handed over, never copied. */
const buffersOf = (value: unknown): ArrayBuffer[] => {
  if (value instanceof ArrayBuffer) return [value]
  return value && typeof value === 'object' ? Object.values(value).flatMap(buffersOf) : []
}

/** One request after the other, each with one last reply; null for a worker that has another job. */
export function answerCommands(script: string, post: Post): ((request: unknown) => Promise<void>) | null {
  const own = Object.hasOwn(commands, script) ? commands[script] : undefined
  if (!own) return null
  let last = Promise.resolve()
  return (request) => {
    const { command = '' } = (request ?? {}) as { command?: string }
    const found = Object.hasOwn(own, command) ? own[command] : undefined
    if (!found) return last
    const answer = async () => {
      try {
        const note = (news: number | string) =>
          post(
            typeof news === 'string'
              ? { type: 'status', message: news }
              : { status: 'progress', progress: news },
            [],
          )
        const fields = await found.run(request as never, note)
        post({ status: 'success', ...fields }, buffersOf(fields))
      } catch (error) {
        post({ status: 'error', message: (error as Error | null)?.message || found.fallback }, [])
      }
    }
    last = last.then(answer)
    return last
  }
}
