interface Releasable {
  delete(): void
}

/** The computer-vision library gives no memory back by itself: whatever goes through `keep` is released at the end. */
export function withMats<T>(use: (keep: <M extends Releasable>(mat: M) => M) => T): T {
  const kept: Releasable[] = []
  try {
    return use((mat) => {
      kept.push(mat)
      return mat
    })
  } finally {
    for (const mat of kept) mat.delete()
  }
}
