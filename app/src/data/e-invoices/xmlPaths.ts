import type { XmlElement } from '@/shared/utils/parseXml'

/** All elements at a path such as "Party/PostalAddress". */
export const elementsAt = (element: XmlElement | undefined, path: string): XmlElement[] =>
  path
    .split('/')
    .reduce<XmlElement[]>(
      (found, name) => found.flatMap(({ children }) => children.filter((child) => child.name === name)),
      element ? [element] : [],
    )

/** The first text at one of these paths. */
export const textAt = (element: XmlElement | undefined, ...paths: string[]): string | null => {
  for (const path of paths) {
    for (const { text } of elementsAt(element, path)) {
      if (text.trim()) return text.trim()
    }
  }
  return null
}

export const textsAt = (element: XmlElement | undefined, path: string): string[] =>
  elementsAt(element, path).flatMap(({ text }) => text.trim() || [])

export const numberAt = (element: XmlElement | undefined, ...paths: string[]): number | null => {
  const text = textAt(element, ...paths)
  const value = text === null ? Number.NaN : Number(text)
  return Number.isFinite(value) ? value : null
}

/** "20260219" and "2026-02-19" as the latter. */
function readDay(text: string | null): string | null {
  const [, year, month, day] = /^(\d{4})-?(\d\d)-?(\d\d)/.exec(text ?? '') ?? []
  return year ? `${year}-${month}-${day}` : null
}

export const dayAt = (element: XmlElement | undefined, ...paths: string[]): string | null =>
  readDay(textAt(element, ...paths))

/** The span from the earliest to the latest of all days at the paths of one group: the first group that has any. */
export function periodAt(
  element: XmlElement | undefined,
  ...groups: (readonly string[])[]
): { start: string; end: string } | null {
  for (const paths of groups) {
    const days = paths
      .flatMap((path) => elementsAt(element, path).flatMap(({ text }) => readDay(text.trim()) ?? []))
      .sort()
    const start = days[0]
    const end = days.at(-1)
    if (start && end) return { start, end }
  }
  return null
}

export const oneLine = (parts: readonly (string | null)[]): string | null =>
  parts.filter(Boolean).join(', ') || null
