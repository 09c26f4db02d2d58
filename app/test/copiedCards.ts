import type { AppState } from '../src/types'

type Copied = Pick<AppState, 'dataProjects' | 'shootingDays' | 'transferSessions' | 'offloads'>

const drives = ['Shuttle', 'Archive'].map((label) => ({ id: label, handleId: label, label, addedAt: '' }))

/** A production whose cards all lie on two drives. */
export function manyCopiedCards(days: number, cardsADay: number): Copied {
  const dates = Array.from({ length: days }, (_, day) =>
    new Date(Date.UTC(2026, 0, 1 + day)).toISOString().slice(0, 10),
  )
  const cardOf = (day: number, index: number) => {
    const reelNumber = day * cardsADay + index + 1
    const cardLabel = `A${String(reelNumber).padStart(3, '0')}`
    return { kind: 'camera' as const, cameraLetter: 'A', cardLabel, reelNumber }
  }
  const cardsOf = (day: number) => Array.from({ length: cardsADay }, (_, index) => cardOf(day, index))
  return {
    dataProjects: [{ id: 'nordkante', name: 'Nordkante', drives, deletedAt: null }],
    shootingDays: dates.map((date, day) => ({
      id: date,
      dataProjectId: 'nordkante',
      date,
      shootDayNumber: day + 1,
      templateId: null,
      cameraPackages: [{ id: 'a', letter: 'A', name: 'Body' }],
      episodes: [],
      crew: {},
      deletedAt: null,
      cards: cardsOf(day).map((card) => ({
        ...card,
        id: card.cardLabel,
        cameraName: 'Body',
        reelOverridden: false,
      })),
    })),
    transferSessions: dates.map((date) => ({
      id: `copied-${date}`,
      shootingDayId: date,
      label: `Nordkante ${date}`,
      deletedAt: null,
      drives: drives.map((drive) => ({ ...drive, isPrimary: drive.label === 'Shuttle' })),
    })),
    offloads: dates.flatMap((date, day) =>
      cardsOf(day).map((card) => ({
        ...card,
        id: `copy-${card.cardLabel}`,
        transferSessionId: `copied-${date}`,
        sourcePath: null,
        destinationPaths: drives.map(({ label }) => `${label}/${card.cardLabel}`),
        status: 'completed' as const,
        bytesCopied: 4e11,
        totalBytes: 4e11,
        sdrManifestId: null,
        startedAt: date,
        completedAt: date,
        verificationIssues: [],
        createdAt: date,
        updatedAt: date,
        deletedAt: null,
      })),
    ),
  }
}
