import { isCameraLetter } from '@/data/data-management'
import { allCameraPackages, assignCameraPackageLetters } from '@/data/projects'
import type { DayCamera, ShootingDay } from '@/data/records/shootingDays'
import type { Project } from '@/types'

/** The cameras of a project as a first shooting day takes them over. */
export function buildReportCameraPackages(project: Pick<Project, 'settings'>): DayCamera[] {
  const letters = assignCameraPackageLetters(project)
  const cameras = new Map<string, DayCamera>()
  for (const { id, camera } of allCameraPackages(project)) {
    const letter = (letters.get(id)?.letter ?? '').toUpperCase().slice(0, 1)
    if (camera && isCameraLetter(letter) && !cameras.has(letter))
      cameras.set(letter, { id, letter, name: String(camera), packageRef: id })
  }
  return [...cameras.values()]
}

export interface ReportTotals {
  cameras: number
  cameraCards: number
  soundCards: number
  totalCards: number
  /** Size of all camera cards, in gigabytes. */
  totalSizeGb: number
}

export function computeReportTotals(day: Partial<ShootingDay> | null | undefined): ReportTotals {
  const { cameraPackages = [], cards = [] } = day ?? {}
  const ofCameras = cards.filter(({ kind }) => kind === 'camera')
  return {
    cameras: cameraPackages.length,
    cameraCards: ofCameras.length,
    soundCards: cards.filter(({ kind }) => kind === 'sound').length,
    totalCards: cards.length,
    totalSizeGb: ofCameras.reduce(
      (sum, { sizeGb }) => sum + (Number.isFinite(sizeGb) ? Number(sizeGb) : 0),
      0,
    ),
  }
}
