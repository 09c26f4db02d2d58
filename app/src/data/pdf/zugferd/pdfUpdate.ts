const plainText = new TextDecoder('latin1')

/** `encode` takes three times as long for a long invoice. */
export function toBytes(text: string): Uint8Array<ArrayBuffer> {
  const room = new Uint8Array(text.length * 3)
  return room.subarray(0, new TextEncoder().encodeInto(text, room).written)
}

const longestObject = 64 * 1024

interface PdfObject {
  number: number
  body: Uint8Array
}

/**
 * What stands at the end of a file of our generator: it writes a plain table of its objects. Loading a library for any
 * PDF would take longer than all that is done here.
 */
export function openPdf(file: Uint8Array) {
  const textAt = (from: number, to = file.length) => plainText.decode(file.subarray(from, to))
  const tail = textAt(Math.max(0, file.length - 2000))
  const wanted = (name: string, pattern: RegExp) => {
    const found = pattern.exec(tail)?.[1]
    if (found === undefined) throw new Error(`This PDF names no ${name}`)
    return found
  }
  const table = Number(wanted('table', /startxref\s+(\d+)\s+%%EOF\s*$/))
  const size = Number(wanted('size', /\/Size (\d+)/))
  const root = wanted('root', /\/Root (\d+) 0 R/)
  const info = wanted('properties', /\/Info (\d+) 0 R/)
  const id = wanted('id', /\/ID (\[[^\]]*\])/)
  // "xref", the count of objects, then twenty signs for each.
  const entries = table + (/^xref\s+0 \d+\s+/.exec(textAt(table, table + 40))?.[0].length ?? 0)

  return {
    root: Number(root),
    /** The number of a new object is this one, or the next. */
    size,
    /** The text of a short object between its first and its last words. */
    read(number: number): string {
      const place = Number(textAt(entries + number * 20, entries + number * 20 + 10))
      const text = new TextDecoder().decode(file.subarray(place, place + longestObject))
      if (!text.startsWith(`${number} 0 obj`)) throw new Error(`This PDF has no object ${number}`)
      return text.slice(text.indexOf('obj') + 3, text.indexOf('endobj')).trim()
    },
    /** The file with these objects added, or in the place of those with their numbers. */
    update(objects: readonly PdfObject[]): Uint8Array<ArrayBuffer> {
      const parts: Uint8Array[] = [file, toBytes('\n')]
      let length = file.length + 1
      const add = (part: Uint8Array) => {
        parts.push(part)
        length += part.length
      }
      const places = objects.map(({ number, body }) => {
        const place = length
        add(toBytes(`${number} 0 obj\n`))
        add(body)
        add(toBytes('\nendobj\n'))
        return { number, place }
      })
      const rows = places
        .sort((one, other) => one.number - other.number)
        .map(({ number, place }) => `${number} 1\n${String(place).padStart(10, '0')} 00000 n \n`)
      const newSize = Math.max(size, ...objects.map(({ number }) => number + 1))
      const trailer = `<< /Size ${newSize} /Root ${root} 0 R /Info ${info} 0 R /ID ${id} /Prev ${table} >>`
      const start = length
      add(toBytes(`xref\n${rows.join('')}trailer\n${trailer}\nstartxref\n${start}\n%%EOF\n`))
      const updated = new Uint8Array(length)
      let place = 0
      for (const part of parts) {
        updated.set(part, place)
        place += part.length
      }
      return updated
    },
  }
}

export const dictionary = (text: string): Uint8Array => toBytes(`<< ${text} >>`)

export function stream(text: string, content: Uint8Array): Uint8Array {
  const head = toBytes(`<< ${text} /Length ${content.length} >>\nstream\n`)
  const foot = toBytes('\nendstream')
  const whole = new Uint8Array(head.length + content.length + foot.length)
  whole.set(head)
  whole.set(content, head.length)
  whole.set(foot, head.length + content.length)
  return whole
}
