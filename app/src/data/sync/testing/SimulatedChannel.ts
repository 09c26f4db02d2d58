/** Speaks to the other tabs of one simulated device, and to no others in the same process. */
export class SimulatedChannel {
  /** The device on which the next tab opens. */
  static device = ''
  static latest: SimulatedChannel | null = null
  private static readonly open = new Set<SimulatedChannel>()

  onmessage: ((event: { data: unknown }) => void) | null = null
  /** A frozen tab misses what the others say. */
  isAsleep = false
  onSent: ((data: unknown) => void) | null = null
  private readonly device = SimulatedChannel.device

  constructor() {
    SimulatedChannel.open.add(this)
    SimulatedChannel.latest = this
  }

  postMessage(message: unknown): void {
    const data = structuredClone(message)
    this.onSent?.(data)
    for (const other of SimulatedChannel.open) {
      if (other !== this && other.device === this.device)
        setImmediate(() => other.isAsleep || other.onmessage?.({ data }))
    }
  }

  /** Killed tabs close nothing: what they hold would stay in memory for all further games. */
  static closeAll(): void {
    SimulatedChannel.open.clear()
    SimulatedChannel.latest = null
  }

  close(): void {
    SimulatedChannel.open.delete(this)
  }
}
