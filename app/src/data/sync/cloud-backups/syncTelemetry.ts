import { reportInfo } from '@/shared/services/logger'
import type { SyncActivity } from '../syncPorts'
import type { SyncServer } from '../syncServer'

/** How sync went since the page was opened. */
const counters = {
  outboxDepth: 0,
  outboxPeak: 0,
  syncLatencyMs: 0,
  conflictsDetected: 0,
  circuitBreakerTrips: 0,
  batchesSent: 0,
  batchesFailed: 0,
}

const flushDelayMs = 60_000
let hasChanged = false
let isScheduled = false

function flush() {
  isScheduled = false
  if (!hasChanged) return
  hasChanged = false
  const { outboxDepth, outboxPeak, syncLatencyMs, conflictsDetected, circuitBreakerTrips } = counters
  reportInfo({
    message: `[Sync Telemetry] depth=${outboxDepth} peak=${outboxPeak} latency=${syncLatencyMs}ms conflicts=${conflictsDetected} cb_trips=${circuitBreakerTrips} batches=${counters.batchesSent}/${counters.batchesFailed}`,
    source: 'syncTelemetry',
    context: { ...counters },
  })
}

/** One line a minute at most, and none while nothing changes. */
export function scheduleTelemetryFlush(): void {
  if (isScheduled || !hasChanged) return
  isScheduled = true
  setTimeout(flush, flushDelayMs)
}

function note(changes: Partial<typeof counters>) {
  Object.assign(counters, changes)
  hasChanged = true
  scheduleTelemetryFlush()
}

export const noteConflict = (): void => note({ conflictsDetected: counters.conflictsDetected + 1 })

let wasFailing = false

export function noteActivity({ waiting, failure }: SyncActivity): void {
  const isFailing = failure !== null
  const trips = counters.circuitBreakerTrips + (isFailing && !wasFailing ? 1 : 0)
  wasFailing = isFailing
  if (waiting !== counters.outboxDepth || trips !== counters.circuitBreakerTrips) {
    note({
      outboxDepth: waiting,
      outboxPeak: Math.max(waiting, counters.outboxPeak),
      circuitBreakerTrips: trips,
    })
  }
}

/** Counts what is sent, and how long the answer takes. */
export function withTelemetry(server: SyncServer): SyncServer {
  const counted: Pick<SyncServer, 'applyBatch'> = {
    async applyBatch(...batch) {
      const startedAt = Date.now()
      try {
        const answers = await server.applyBatch(...batch)
        note({ batchesSent: counters.batchesSent + 1, syncLatencyMs: Date.now() - startedAt })
        return answers
      } catch (error) {
        note({ batchesFailed: counters.batchesFailed + 1 })
        throw error
      }
    },
  }
  return Object.assign(Object.create(server), counted) // all else is the server's own
}
