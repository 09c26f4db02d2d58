/*
 * Gathers the notes of several versions of a shooting day into one day: its own text comes first,
 * then what the versions add, for the day, the sound report and each camera. The day is copied,
 * not changed.
 */
import type { DayCamera, ShootingDay } from './records/shootingDays'

type Words = Pick<ShootingDay, 'notes' | 'soundReport' | 'cameraPackages'>

const joinNotes = (...notes: (string | null | undefined)[]): string =>
  notes.reduce<string>((all, note) => {
    const text = note?.trim() ?? ''
    // Every string includes the empty one, so an empty note drops out here. So does a repeat or a
    // part: "Rain" after "Rain at noon" adds nothing, but the other way round both stay.
    return all.includes(text) ? all : [all, text].filter(Boolean).join('\n')
  }, '')

export const isSameLetter = (one: DayCamera, other: DayCamera) =>
  one.letter.toUpperCase() === other.letter.toUpperCase()

/** A day with the notes of all versions: people who began it apart have each written of it. */
export function withAllNotes<Day extends Words>(day: Day, versions: readonly Words[]): Day {
  const notes = joinNotes(day.notes, ...versions.map((version) => version.notes))
  const ofSound = joinNotes(day.soundReport?.notes, ...versions.map((version) => version.soundReport?.notes))
  const cameraPackages = day.cameraPackages.map((camera) => {
    const same = versions.flatMap((version) =>
      version.cameraPackages.filter((other) => isSameLetter(other, camera)),
    )
    const ofCamera = joinNotes(camera.metadata?.notes, ...same.map(({ metadata }) => metadata?.notes))
    return ofCamera ? { ...camera, metadata: { ...camera.metadata, notes: ofCamera } } : camera
  })
  return {
    ...day,
    notes: notes || day.notes,
    cameraPackages,
    ...(ofSound && { soundReport: { ...day.soundReport, notes: ofSound } }),
  }
}
