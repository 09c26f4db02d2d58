/*
 * Edits the list of skills a role needs, with suggestions from the project's characters and a
 * fixed set of usual ones. The list belongs to the parent and is replaced through onChange; only
 * the unfinished text is kept here. Enter, a comma, the button and moving the focus elsewhere all
 * end in the same add step.
 */
import { Plus, X } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { getCharacters } from '@/core/preproduction'
import { useTranslation } from '@/i18n'
import { IconButton, SuggestField } from '@/shared/components'
import { isComposing } from '@/shared/utils/isComposing'

interface SkillsFieldProps {
  projectId: string
  skills: readonly string[]
  onChange: (skills: string[]) => void
}

/** What a role asks for. Usual skills are offered, and those of the other roles. */
export function SkillsField({ projectId, skills, onChange }: SkillsFieldProps) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  // Read once when the field appears, so the suggestions do not shift while somebody types.
  const [others] = useState(() => getCharacters(projectId).flatMap(({ skills: known = [] }) => known))
  const usual = [
    t('cast.skill.riding', 'Horse riding'),
    t('cast.skill.fencing', 'Sword fighting'),
    t('cast.skill.dancing', 'Dancing'),
    t('cast.skill.swimming', 'Swimming'),
    t('cast.skill.firearms', 'Firearms handling'),
    t('cast.skill.driving', 'Driving'),
    t('cast.skill.singing', 'Singing'),
  ]
  const add = () => {
    // Pasted lists work too: "Dancing, , Singing" gives two skills, as the blank part is dropped.
    const added = text.split(',').flatMap((word) => word.trim() || [])
    // Skills already listed are not added again, but "dancing" and "Dancing" count as different.
    if (added.length) onChange([...new Set([...skills, ...added])])
    setText('')
  }
  // Leaves alone keys that the field has already handled, and an Enter that merely confirms
  // composed characters.
  const handleKey = (event: KeyboardEvent) => {
    if (
      event.defaultPrevented ||
      isComposing(event) ||
      !text.trim() ||
      (event.key !== 'Enter' && event.key !== ',')
    )
      return
    // Keeps the comma out of the text and Enter from submitting the form around it.
    event.preventDefault()
    add()
  }
  return (
    <div className="skills whole">
      {skills.length > 0 && (
        <ul>
          {skills.map((skill) => (
            <li key={skill}>
              {skill}
              <IconButton
                data-edits
                icon={X}
                size="sm"
                label={t('cast.removeSkill', 'Remove {name}', { name: skill })}
                onClick={() => onChange(skills.filter((other) => other !== skill))}
              />
            </li>
          ))}
        </ul>
      )}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: Enter in the field within adds */}
      <div
        className="new-skill"
        onKeyDown={handleKey}
        onBlur={({ currentTarget, relatedTarget }) => {
          // Picks up a skill left unfinished on the way to another field. Focus moving within, as
          // to the add button, is left out, since that button adds by itself.
          if (relatedTarget && !currentTarget.contains(relatedTarget)) add()
        }}
      >
        <SuggestField
          className="grow"
          label={t('cast.skills', 'Skills the role needs')}
          value={text}
          options={[...new Set([...others, ...usual])].filter((skill) => !skills.includes(skill))}
          onChange={setText}
        />
        <IconButton data-edits icon={Plus} label={t('cast.addSkill', 'Add skill')} onClick={add} />
      </div>
    </div>
  )
}
