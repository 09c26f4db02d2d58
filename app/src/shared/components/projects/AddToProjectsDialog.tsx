/*
 * Asks in a dialog which projects something is to be added to, and hands the chosen ones to
 * `onAdd`. The only state is the list of chosen ids; the checkboxes, the field for other projects
 * and the result are all worked out from it on each render. Picking a project in that field
 * therefore turns it into a ticked checkbox.
 */
import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useLikelyProjects } from '@/shared/hooks/projects/useAddRows'
import type { Project } from '@/types'
import { Button } from '../Button'
import { Checkbox } from '../Checkbox'
import { Combobox } from '../Combobox'
import { Dialog } from '../Dialog'

interface AddToProjectsDialogProps {
  /** What is added. */
  description: ReactNode
  /**
   * Gets at least one project from the button, which is disabled while none is chosen.
   */
  onAdd: (projects: readonly Project[]) => void
  onClose: () => void
  /** What somebody should know about the chosen projects before, or can choose besides. */
  children?: (projects: readonly Project[]) => ReactNode
}

/**
 * A chosen project further down is listed besides these, so there can be more checkboxes than
 * this.
 */
const shownAtOnce = 5

/** Asks onto which gear lists something goes: the latest projects are one press away, and any other can join them. */
export function AddToProjectsDialog({ description, onAdd, onClose, children }: AddToProjectsDialogProps) {
  const { t } = useTranslation()
  const projects = useLikelyProjects()
  // The first project starts out ticked, or none where there is none. This is read on the first
  // render only, so a list that changes later ticks nothing new.
  const [chosen, setChosen] = useState<readonly string[]>(projects.slice(0, 1).map(({ id }) => id))
  // Follows the order of `projects`, not that of the ticks, and drops an id whose project has left
  // the list meanwhile.
  const wanted = projects.filter(({ id }) => chosen.includes(id))
  // Of 8 projects, 5 are listed and 3 are left for the field. Picking the seventh there gives 6
  // and 2, and unticking it sends it back.
  const listed = projects.filter(({ id }, index) => index < shownAtOnce || chosen.includes(id))
  // Comparing the objects themselves works because both lists are filtered from the same array.
  const others = projects.filter((project) => !listed.includes(project))
  const nameOf = ({ name }: Project) => name || t('project.untitled', 'Untitled project')
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={440}
      keepsKeyboardClosed
      title={t('library.addToProject', 'Add to project')}
      description={description}
      onSubmit={() => {
        // The projects are handed over before the dialog closes, and closing does not wait for
        // what the caller does with them.
        onAdd(wanted)
        onClose()
      }}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!wanted.length}>
            {t('library.project.add', 'Add')}
          </Button>
        </>
      }
    >
      {projects.length === 0 ? (
        <p className="secondary">
          {t('library.project.none', 'There is no project that you can change. Create one on the dashboard.')}
        </p>
      ) : (
        <>
          <div className="grid justify-items-start">
            {listed.map((project) => (
              <Checkbox
                key={project.id}
                checked={chosen.includes(project.id)}
                onChange={(isChosen) =>
                  setChosen(
                    isChosen ? [...chosen, project.id] : chosen.filter((other) => other !== project.id),
                  )
                }
              >
                {nameOf(project)} <small className="muted">{project.client}</small>
              </Checkbox>
            ))}
          </div>
          {others.length > 0 && (
            <Combobox
              label={t('library.drop.other', 'Another project')}
              value={null}
              onChange={(id) => id && setChosen([...chosen, id])}
              options={others.map((project) => ({
                value: project.id,
                label: nameOf(project),
                detail: project.client,
              }))}
            />
          )}
          {children?.(wanted)}
        </>
      )}
    </Dialog>
  )
}
