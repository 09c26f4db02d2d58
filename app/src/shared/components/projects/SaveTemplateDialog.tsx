/*
 * Asks for a name and for the groups of a project's data that a template should keep. Both live in
 * a draft: the switches change only the draft, and nothing is stored before the form is saved.
 * Then the project's id, the trimmed name and the groups go to `saveAsTemplate`, whose answer
 * decides whether success is reported.
 */
import { findProject } from '@/core/projects'
import { groupsAtFirst, saveAsTemplate, templateGroupsOf } from '@/core/projects/projectTemplates'
import type { TemplateGroup } from '@/data/recordSection'
import { type Translate, useTranslation } from '@/i18n'
import { FormDialog, TextField, ToggleSwitch } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { withToggled } from '@/shared/utils/withToggled'

/**
 * A function of `t` and not a constant, because the words depend on the language in use. The
 * `Record` type demands a title and a text for each group, so a new group does not compile until
 * it is described here. The texts tell people what is kept and what is left behind, so they have
 * to change together with what saving a group does.
 */
const wordsOf = (t: Translate): Record<TemplateGroup, { title: string; text: string }> => ({
  crew: {
    title: t('dashboard.template.crew', 'Crew and contacts'),
    text: t(
      'dashboard.template.crewText',
      'Who works on it, with role, phone and email, but without days and absences. Whoever came for single days is there on none yet.',
    ),
  },
  schedule: {
    title: t('dashboard.template.schedule', 'Shape of the schedule'),
    text: t(
      'dashboard.template.scheduleText',
      'As many periods for prep, shoot and return, without dates, and whether weekends and holidays are off.',
    ),
  },
  checklists: {
    title: t('dashboard.template.checklists', 'Checklists'),
    text: t('dashboard.template.checklistsText', 'All tasks, with nothing ticked and nothing due.'),
  },
  rules: {
    title: t('dashboard.template.rules', 'Auto Gear rules'),
    text: t('dashboard.template.rulesText', 'The rules of this project, and the gear that none may add.'),
  },
  places: {
    title: t('dashboard.template.places', 'Places'),
    text: t(
      'dashboard.template.placesText',
      'Locations, hotels and the production office, without pictures, scenes and available days.',
    ),
  },
  folders: {
    title: t('dashboard.template.folders', 'Document folders'),
    text: t('dashboard.template.foldersText', 'The empty folders. Documents stay with this project.'),
  },
  budget: {
    title: t('dashboard.template.budget', 'Budget'),
    text: t(
      'dashboard.template.budgetText',
      'Planned amounts, day rates, and what places cost. What was spent stays with this project.',
    ),
  },
})

/** Keeps a project's set-up under a name for new projects. */
export function SaveTemplateDialog({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { t } = useTranslation()
  // May find nothing. Then the name starts empty and the list of groups is left out.
  const project = findProject(projectId)
  // The cast widens the type to any list of groups, so that a switch can add one that is not
  // chosen at first.
  const form = useDraft(
    { name: project?.name ?? '', groups: groupsAtFirst as readonly TemplateGroup[] },
    {
      name: null,
      // A name of spaces alone counts as missing, because saving trims it. With a proper name the
      // entry is false, which stands for no problem.
      check: ({ name }) => ({
        name: !name.trim() && t('templates.edit.nameless', 'A template needs a name.'),
      }),
      // Skips the first argument, which holds the changes alone, and takes all values: the
      // template needs its name and groups even if nobody touched them.
      save: (_, values) => {
        const name = values.name.trim()
        // Without a stored template there must be no message of success.
        if (!saveAsTemplate(projectId, name, values.groups)) return
        showToast({
          type: 'success',
          message: t('dashboard.template.saved', '{name} saved as a template', { name }),
        })
      },
    },
  )
  // What is switched on comes from the draft, while `templateGroupsOf` decides which switches the
  // project gets. The two lists are independent, so a chosen group need not have a switch.
  const { groups } = form.values
  const words = wordsOf(t)
  return (
    <FormDialog
      form={form}
      data-tour="save-template-dialog"
      title={t('dashboard.template.title', 'Save as template')}
      description={t(
        'dashboard.template.text',
        'Keeps the gear list, cameras and requirements for new projects, without client and dates.',
      )}
      width={440}
      onClose={onClose}
    >
      <TextField label={t('dashboard.form.name', 'Name')} {...form.field('name')} autoComplete="off" />
      {project && (
        <ul>
          {templateGroupsOf(project).map((group) => (
            <li key={group} className="flex items-start gap-3">
              <div className="min-w-0 grow">
                <Fold title={words[group].title}>
                  <p className="muted pb-2">{words[group].text}</p>
                </Fold>
              </div>
              <ToggleSwitch
                className="min-h-(--v2-control-height)"
                aria-label={words[group].title}
                checked={groups.includes(group)}
                onChange={() => form.set({ groups: withToggled(groups, group) })}
              />
            </li>
          ))}
        </ul>
      )}
    </FormDialog>
  )
}
