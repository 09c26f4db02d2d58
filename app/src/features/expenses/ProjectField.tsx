import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Combobox } from '@/shared/components'
import { projectPickerOptions } from './projectPickerOptions'

interface ProjectFieldProps {
  value: string | null | undefined
  onChange: (projectId: string | null) => void
  /** What the field shows where no project is chosen. */
  placeholder?: string
}

/** The project that something was for. One that is archived by now still has its name. */
export function ProjectField({ value = null, onChange, placeholder }: ProjectFieldProps) {
  const { t } = useTranslation()
  const all = useRecords(projects)
  const options = useMemo(() => {
    const offered = projectPickerOptions(all)
    const chosen = all.find(({ id }) => id === value)
    const isOffered = offered.some(({ id }) => id === value)
    return [...offered, ...(chosen && !isOffered ? [{ id: chosen.id, name: chosen.name ?? '' }] : [])]
  }, [all, value])
  return (
    <Combobox
      label={t('expenses.field.project', 'Project')}
      placeholder={placeholder ?? t('expenses.field.noProject', 'None')}
      value={value}
      options={options.map(({ id, name }) => ({ value: id, label: name }))}
      onChange={onChange}
    />
  )
}
