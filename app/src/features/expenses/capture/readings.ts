import { createStore } from 'zustand/vanilla'
import { readExpense } from '@/core/expenses'
import type { ScannerError } from '@/data/scanner'
import { reportError } from '@/shared/services/logger'

interface Reading {
  isRunning: boolean
  error: ScannerError | null
}

/** What is being read, and what could not be, by the id of the expense. */
export const readings = createStore<Readonly<Record<string, Reading | undefined>>>(() => ({}))

const running = new Map<string, Promise<void>>()

async function read(id: string, isAgain: boolean, signal?: AbortSignal): Promise<void> {
  readings.setState({ [id]: { isRunning: true, error: null } })
  const error = await readExpense(id, { isAgain, signal }).catch((fault: unknown) => {
    reportError({ message: 'A receipt was not read', error: fault, source: 'startReading' })
    return null
  })
  // What was broken off is read once somebody opens its page.
  readings.setState({ [id]: error?.kind === 'aborted' ? undefined : { isRunning: false, error } })
}

/** Reads the receipt of an expense, once at a time. */
export function startReading(
  id: string,
  { isAgain = false, signal }: { isAgain?: boolean; signal?: AbortSignal } = {},
) {
  const reading = running.get(id) ?? read(id, isAgain, signal).finally(() => running.delete(id))
  running.set(id, reading)
  return reading
}
