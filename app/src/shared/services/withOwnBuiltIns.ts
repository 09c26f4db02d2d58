/**
 * Loads a script that brings substitutes for older browsers, and takes back those of what everything else uses all the
 * time: the one for `JSON.stringify` takes forty times as long.
 */
export async function withOwnBuiltIns<T>(load: () => Promise<T>): Promise<T> {
  const { parse, stringify } = JSON
  const { push } = Array.prototype
  try {
    return await load()
  } finally {
    Object.assign(JSON, { parse, stringify })
    Array.prototype.push = push
  }
}
