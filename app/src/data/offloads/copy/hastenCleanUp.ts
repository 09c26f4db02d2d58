/**
 * For each handle the browser holds 10 kB until the next clean-up, which comes late: it counts a handle as a few bytes.
 * Memory that nobody touches costs nothing, and counts.
 */
export const hastenCleanUp = () => void new ArrayBuffer(4 << 20)
