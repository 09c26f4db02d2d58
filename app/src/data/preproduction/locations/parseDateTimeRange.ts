/*
 * Reads a day with an optional start and end time from free text, and answers null as soon as one
 * part is unreadable.
 */
import { dayNumber } from '@common/wallTime'

export interface DateTimeRange {
  /** "YYYY-MM-DD" */
  date: string
  /** "HH:MM" */
  startTime?: string
  endTime?: string
}

const isDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text) && Number.isFinite(dayNumber(text))

function readTime(text: string): string | null {
  const [, hours = '', minutes = '00'] = /^(\d{1,2})(?::(\d{2}))?$/.exec(text.trim()) ?? []
  return hours && Number(hours) < 24 && Number(minutes) < 60 ? `${hours.padStart(2, '0')}:${minutes}` : null
}

/** Reads "2026-02-19 07:00 to 20:00": a day, with times or without. */
export function parseDateTimeRange(text: string): DateTimeRange | null {
  const [, date = '', rest = ''] = /^(\S+)\s*(.*)$/.exec(text.trim()) ?? []
  if (!isDay(date)) return null
  if (!rest) return { date }
  // The group captures all that follows the first separator, so "07:00 to 20:00" splits into
  // "07:00", "20:00" and an unused empty rest.
  const [start = '', end] = rest.split(/\s*(?:[–—-]|\bto\b)\s*(.*)/i)
  const startTime = readTime(start)
  const endTime = end ? readTime(end) : undefined
  // An undefined endTime means that none was given; null means that it could not be read, which
  // rejects the whole text.
  return startTime && endTime !== null ? { date, startTime, ...(endTime && { endTime }) } : null
}
