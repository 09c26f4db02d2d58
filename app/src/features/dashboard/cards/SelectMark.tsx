import type { CSSProperties } from 'react'
import { projectColorValue } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Checkbox } from '@/shared/components'
import type { Project } from '@/types'
import type { Board } from '../boardContext'
import './SelectMark.css'

interface SelectMarkProps {
  project: Project
  name: string
  isSelected: boolean
  onToggle: Board['toggle']
  tabIndex?: number
}

/** The project's colour, and in its place a checkbox to select the card. */
export function SelectMark({ project, name, isSelected, onToggle, tabIndex }: SelectMarkProps) {
  const { t } = useTranslation()
  return (
    <span className="mark" style={{ '--p': projectColorValue(project.color) } as CSSProperties}>
      <Checkbox
        checked={isSelected}
        onChange={() => {}} // The click selects: only it knows whether Shift is held.
        onClick={(event) => onToggle(project.id, event)}
        aria-label={t('dashboard.select', 'Select {name}', { name })}
        tabIndex={tabIndex}
      />
    </span>
  )
}
