/** Timing marks, shown by the browser's performance tools. They never decide anything. */
export const performanceMonitor = {
  start(name: string): void {
    performance.mark?.(name)
  },
  end(name: string, detail?: Record<string, unknown>): void {
    try {
      performance.measure?.(name, { start: name, detail })
    } catch {
      // The mark was cleared in the meantime.
    }
  },
}
