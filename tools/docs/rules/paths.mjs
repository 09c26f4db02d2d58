// No two paths differ in case only: a checkout on a Mac or on Windows would have one of them.
import { filesBelow } from '../files.mjs'

export const isAboutAll = true

export default function* paths() {
  const known = new Map()
  for (const file of filesBelow('')) {
    for (let path = file; path.includes('/') || path === file; path = path.replace(/\/[^/]+$/, '')) {
      const other = known.get(path.toLowerCase())
      if (other && other !== path) yield { path, line: 1, text: `differs from ${other} in case only` }
      if (other) break
      known.set(path.toLowerCase(), path)
      if (!path.includes('/')) break
    }
  }
}
