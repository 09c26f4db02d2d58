/*
 * Lets a person pick an existing project for a call sheet or name a new one. A select knows only
 * strings, so the target is translated both ways: a reserved value stands for a new project, other
 * values are project ids. Picking the new one starts with an empty name and shows a text field,
 * and each keystroke there reports a whole new target.
 */
import type { CallSheetTarget } from '@/data/share'
import type { Translate } from '@/i18n'
import { Select, TextField } from '@/shared/components'
import type { Project } from '@/types'

/** No id of a project begins with a blank. */
const newProject = ' new'

/**
 * Stands in where no translation is passed and answers the English text as it is. It fills no
 * placeholders, so the texts here must do without them.
 */
const english = ((_key: string, text: string) => text) as Translate

interface ShareTargetProjectPickerProps {
  projects: readonly Pick<Project, 'id' | 'name'>[]
  /**
   * Null, undefined and an empty projectId all show the placeholder.
   */
  value: CallSheetTarget | null | undefined
  onChange: (target: CallSheetTarget) => void
  t?: Translate
}

/** The project whose call sheet this is, or a new one. */
export function ShareTargetProjectPicker({
  projects,
  value,
  onChange,
  t = english,
}: ShareTargetProjectPickerProps) {
  const label = t('shareInbox.target.chooseProject', 'Choose a project')
  const nameLabel = t('shareInbox.target.newProjectName', 'New project name')
  return (
    <>
      <Select
        aria-label={label}
        placeholder={label}
        value={value?.kind === 'new' ? newProject : value?.projectId || null}
        onChange={(id) =>
          onChange(id === newProject ? { kind: 'new', name: '' } : { kind: 'existing', projectId: id })
        }
        options={[
          ...projects.map(({ id, name }) => ({ value: id, label: name || id })),
          { value: newProject, label: t('shareInbox.target.newProject', 'New project…') },
        ]}
      />
      {value?.kind === 'new' && (
        <TextField
          aria-label={nameLabel}
          placeholder={nameLabel}
          value={value.name}
          onChange={(name) => onChange({ kind: 'new', name })}
        />
      )}
    </>
  )
}
