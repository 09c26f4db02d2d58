// How text cites requirements: "REQ-CSM-001 to 003, 007 and SEC-CSM-002".

const inText = /(?<![\w.-])[A-Z][A-Z\d-]*(?:\.\d+)?[a-z]?(?![\w-])/g
const partsOf = (id) => {
  const [number = ''] = /\d+(\.\d+)?[a-z]?$/.exec(id) ?? []
  return { stem: id.slice(0, id.length - number.length), number }
}
const { compare } = new Intl.Collator('en', { numeric: true })

/** What may follow an ID: others of its kind, by their numbers alone. */
function following({ stem, number }) {
  const [digits] = /^\d*/.exec(number)
  const like = number.includes('.') ? '\\d+\\.\\d+' : `\\d{${digits.length > 1 ? digits.length : '1,2'}}`
  return new RegExp(`(,? and |, | to )(?:${stem})?(${like}[a-z]?)(?![\\w-]|\\.\\d)`, 'y')
}

const kinds = new WeakMap()
/** The IDs without their numbers. */
function kindsOf(known) {
  if (!kinds.has(known)) kinds.set(known, new Set([...known].map((id) => partsOf(id).stem)))
  return kinds.get(known)
}

/** The IDs that a text cites; of a range those among `known`, and both its ends. */
export function citedIn(text, known) {
  const cited = new Set()
  for (const { 0: id, index } of text.matchAll(inText)) {
    const { stem, number } = partsOf(id)
    if (!known.has(id) && !(number && (kindsOf(known).has(stem) || /^(REQ|NFR|SEC)-/.test(stem)))) continue
    cited.add(id)
    if (!number) continue
    const next = following({ stem, number })
    next.lastIndex = index + id.length
    let last = number
    for (let found = next.exec(text); found; found = next.exec(text)) {
      const [, joint, other] = found
      if (joint === ' to ') {
        for (const between of known) {
          const parts = partsOf(between)
          if (parts.stem === stem && compare(parts.number, last) > 0 && compare(parts.number, other) < 0)
            cited.add(between)
        }
      }
      cited.add(stem + other)
      last = other
    }
  }
  return cited
}

/** Without links to other folders, whose IDs are their own. */
export const withoutOthers = (text) => text.replace(/\[[^\]]*\]\((?!\.\/|#)[^)]*\)/g, '')
