import type { Admits, EdgeFunction, Method } from './edgeFunction'

interface FunctionFile {
  default: EdgeFunction
  admits?: Admits
  method?: Method
  everyMinutes?: number
  /** The keys of AI assistants may call it, too: without this only people do, with a session. */
  servesAssistants?: boolean
}

/** Each function by the name under which it is called. */
export const functions = new Map(
  Object.entries(import.meta.glob<FunctionFile>('../../functions/*.ts')).map(([file, load]) => [
    file.replace(/^.*\/|\.ts$/g, ''),
    load,
  ]),
)
