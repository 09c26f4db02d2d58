import { generateId } from './generateId'

/** Mixes a text to 32 bits; other seeds give independent values. */
function hash(text: string, seed: number): number {
  let value = 0x9e3779b9 ^ seed
  for (let index = 0; index < text.length; index++) {
    value = Math.imul(value ^ text.charCodeAt(index), 0x85ebca6b)
    value ^= value >>> 13
  }
  value = Math.imul(value ^ (value >>> 16), 0xc2b2ae35)
  return (value ^ (value >>> 15)) >>> 0
}

/** A UUID that is the same for the same text: two devices that generate one row offline give it one id. */
export function stableId(text: string): string {
  const hex = [1, 2, 3, 4].map((seed) => hash(text, seed).toString(16).padStart(8, '0')).join('')
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-8${hex.slice(13, 16)}-a${hex.slice(17, 20)}-${hex.slice(20)}`
}

/**
 * The id for a row that two devices may each add without a network, such as a payment that somebody notes twice: together
 * they have one. A row that has it already says that another one is meant.
 */
export function sharedId(text: string, rows: readonly { id: string }[] = []): string {
  const id = stableId(text)
  return rows.some((row) => row.id === id) ? generateId() : id
}
