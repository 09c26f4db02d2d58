import { updateDataProject, useDataProjects } from '@/core/data-management'
import { useRecords } from '@/core/records'
import { offloadLimits } from '@/data/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import { projects as projectRecords } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Combobox, FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'

export function DataProjectDialog({
  dataProject,
  onClose,
}: {
  dataProject: DataProject
  onClose: () => void
}) {
  const { t } = useTranslation()
  const dataProjects = useDataProjects()
  const projects = useRecords(projectRecords)
  const taken = new Set(
    dataProjects.flatMap((entry) => (entry.id === dataProject.id ? [] : (entry.dashboardProjectId ?? []))),
  )
  const form = useDraft(dataProject, {
    name: 'dataProject',
    check: ({ name }) => ({
      name: !name.trim() && t('dataManagement.project.nameFault', 'Write the name of the production.'),
    }),
    save: ({ name, ...changes }) =>
      void updateDataProject(dataProject.id, { ...changes, ...(name && { name: name.trim() }) }),
  })
  const { dashboardProjectId, soundMixerName } = form.values
  return (
    <FormDialog form={form} title={t('dataManagement.project.edit', 'Edit data project')} onClose={onClose}>
      <TextField
        label={t('dataManagement.project.name', 'Name of the production')}
        hint={t('dataManagement.project.nameHint', 'Folders of later days get this name.')}
        {...form.field('name')}
      />
      <Combobox
        label={t('dataManagement.project.linked', 'Project in Kelvora')}
        placeholder={t('dataManagement.project.alone', 'None')}
        value={dashboardProjectId || null}
        options={projects
          .filter(({ id }) => !taken.has(id))
          .map(({ id, name }) => ({ value: id, label: name || t('project.untitled', 'Untitled project') }))}
        onChange={(id) => form.set({ dashboardProjectId: id })}
      />
      <TextField
        label={t('dataManagement.shooting.sound.mixerLabel', 'Default sound mixer (optional)')}
        maxLength={offloadLimits.mixerName}
        value={soundMixerName}
        onChange={(name) => form.set({ soundMixerName: name || null })}
      />
    </FormDialog>
  )
}
