/**
 * Makes the browser clean up soon: until then it holds 10 kB for each handle, which it counts as a few bytes. Memory
 * that nobody touches costs nothing, and counts.
 */
export const hastenCleanUp = () => void new ArrayBuffer(4 << 20)
