/** As records name a file of the device. Those of the first versions lack the folder of pictures. */
const reference = /\{OPFS\}:([^"\\]+)/g

/** Records never change, so each is searched once. */
const known = new WeakMap<object, readonly string[]>()

/** The private files that a record names, by their paths. */
export function filesNamedIn(record: object): readonly string[] {
  const found =
    known.get(record) ??
    [...JSON.stringify(record).matchAll(reference)].map(([, path = '']) =>
      path.includes('/') ? path : `images/${path}`,
    )
  known.set(record, found)
  return found
}
