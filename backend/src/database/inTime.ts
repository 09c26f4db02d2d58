/** The embedded database knows no time limit of its own: `interrupt` ends its process where an answer takes longer. */
export async function inTime<T>(
  seconds: number,
  answer: Promise<T>,
  interrupt: (() => void) | undefined,
): Promise<T> {
  if (!interrupt) return answer
  let isLate = false
  const timer = setTimeout(() => {
    isLate = true
    interrupt()
  }, seconds * 1000)
  return answer
    .catch((error) => {
      throw isLate ? Object.assign(new Error('This question took too long.'), { code: '57014' }) : error
    })
    .finally(() => clearTimeout(timer))
}
