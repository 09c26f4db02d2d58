import { useMemo } from 'react'
import { daysForReels, updateShootingDay } from '@/core/data-management'
import { cameraCard, freeLetter, newDayCamera, soundCard } from '@/data/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import type { DayCamera, DayCard, ShootingDay } from '@/data/records/shootingDays'
import { draftToShootingDayPatch, isCardOf, shootingDayToDraft, withLetter } from '@/data/shooting-reports'
import { useTranslation } from '@/i18n'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { reportError } from '@/shared/services/logger'

interface ReportSources {
  dataProject: DataProject
  day: ShootingDay
  /** All of the production: reels count on over them. */
  days: readonly ShootingDay[]
}

/** The report of a day as it is written, and what can be done with its cameras and cards. */
export function useReport({ dataProject, day, days }: ReportSources) {
  const { t } = useTranslation()
  const record = useMemo(() => shootingDayToDraft(day), [day])
  const form = useDraft(record, {
    name: `shootingReport:${day.id}`,
    fieldsOf: draftToShootingDayPatch,
    save: (changes) => {
      try {
        updateShootingDay(day.id, changes, {
          history: dataProject.dashboardProjectId ?? dataProject.id,
          description: t('dailyReport.step', 'Edit report'),
        })
      } catch (error) {
        reportError({ message: 'A report was not saved', error, source: 'useReport' })
        return false
      }
    },
    savesItself: true,
  })
  const { values, set } = form
  const { cameraPackages, cards } = values
  // With what is not saved yet: else two cards that are added at once would be one reel.
  const shot = daysForReels(days, day).map((other) => (other.id === day.id ? { cards } : other))
  const setCards = (change: (cards: readonly DayCard[]) => DayCard[]) =>
    set((now) => ({ cards: change(now.cards) }))
  return {
    form,
    cardsOf: ({ letter }: DayCamera) => cards.filter((card) => isCardOf(card, letter)),
    soundCards: cards.filter(({ kind }) => kind === 'sound'),
    /** Cards of cameras that aren't on the day. */
    strayCards: cards.filter(
      (card) => card.kind === 'camera' && !cameraPackages.some(({ letter }) => isCardOf(card, letter)),
    ),
    addCard: (camera?: DayCamera) =>
      setCards((now) => [...now, camera ? cameraCard(camera, shot) : soundCard(shot)]),
    changeCard: (changed: DayCard) =>
      setCards((now) => now.map((card) => (card.id === changed.id ? changed : card))),
    removeCard: ({ id }: DayCard) => setCards((now) => now.filter((card) => card.id !== id)),
    nextLetter: freeLetter(cameraPackages),
    addCamera: (letter: string, name = '') =>
      set({ cameraPackages: [...cameraPackages, newDayCamera({ ...day, cameraPackages }, letter, name)] }),
    changeCamera: (changed: DayCamera) =>
      set((now) => ({
        cameraPackages: now.cameraPackages.map((camera) => (camera.id === changed.id ? changed : camera)),
      })),
    changeLetter: (camera: DayCamera, letter: string) => set((now) => withLetter(now, camera, letter)),
    removeCamera: ({ id }: DayCamera) =>
      set((now) => ({ cameraPackages: now.cameraPackages.filter((camera) => camera.id !== id) })),
  }
}
