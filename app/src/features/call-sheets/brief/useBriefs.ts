import { useMemo } from 'react'
import { hasChanged, updateProject } from '@/core/projects'
import { mostBriefs } from '@/data/day-briefs'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { useTranslation } from '@/i18n'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'

/** What can be done with the day briefs of a project. */
export function useBriefs(projectId: string) {
  const { t } = useTranslation()
  return useMemo(() => {
    const write = (change: (briefs: ShootDayBrief[]) => ShootDayBrief[], actionDescription: string) =>
      updateProject(
        projectId,
        (project) => ({ ...project, shootDayBriefs: change(project.shootDayBriefs ?? []) }),
        { actionDescription },
      )
    return {
      /** Why no other one fits in; null while there is room. */
      refusal: (briefs: readonly ShootDayBrief[] = []) =>
        briefs.length < mostBriefs
          ? null
          : t('callSheets.brief.full', 'A project holds {count} day briefs. Delete one that is over first.', {
              count: mostBriefs,
            }),
      /** Writes what was changed; a new brief, or one that somebody has deleted meanwhile, comes in `whole`. */
      save: (changes: Partial<ShootDayBrief>, whole: ShootDayBrief) =>
        write(
          (briefs) =>
            briefs.some(({ id }) => id === whole.id)
              ? briefs.map((known) => (known.id === whole.id ? { ...known, ...changes } : known))
              : [...briefs, whole],
          t('callSheets.brief.steps.saved', 'Save day brief'),
        ),
      remove: ({ id }: ShootDayBrief) => {
        const deleteIt = () =>
          write(
            (briefs) => briefs.filter((brief) => brief.id !== id),
            t('callSheets.brief.steps.removed', 'Delete day brief'),
          )
        if (!hasChanged(projectId, deleteIt)) return
        showToast({
          message: t('callSheets.brief.deleted', 'Day brief deleted'),
          action: undoLast(t),
        })
      },
    }
  }, [projectId, t])
}
