/*
 * Shows one picture slot of the leader with buttons to choose and remove, and a switch to show it.
 * The state and actions of `useLeaderPictures` arrive spread as props and cover both slots, so
 * `busy`, `problem` and `pictures` are each compared with or looked up by `name` here. Hiding a
 * picture and removing it are separate: the switch calls only `onToggle`, while `remove` takes the
 * picture away.
 */
import { ImagePlus, X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '@/i18n'
import {
  Button,
  FileInput,
  IconButton,
  InlineErrorMessage,
  pictureFiles,
  ToggleSwitch,
} from '@/shared/components'
import type { PictureName, useLeaderPictures } from './useLeaderPictures'
import './LeaderPictureField.css'

interface LeaderPictureFieldProps extends ReturnType<typeof useLeaderPictures> {
  /**
   * Decides which share of the common state belongs to this field; a wrong name would show the
   * other slot's progress and errors.
   */
  name: PictureName
  label: string
  isShown: boolean
  onToggle: () => void
}

/** A picture on the leader, with the button that chooses it. */
export function LeaderPictureField({
  name,
  label,
  isShown,
  onToggle,
  pictures,
  busy,
  problem,
  choose,
  remove,
}: LeaderPictureFieldProps) {
  const { t } = useTranslation()
  // The visible button opens the file dialog by clicking this input, which is why the ref has to
  // reach the real input element.
  const input = useRef<HTMLInputElement>(null)
  return (
    <div className="leader-picture">
      <span className="secondary">{label}</span>
      <span className="line grow">
        <Button size="sm" icon={ImagePlus} busy={busy === name} onClick={() => input.current?.click()}>
          {busy === name
            ? t('frameLineComposer.reading', 'Reading')
            : pictures[name]
              ? t('frameLineComposer.otherPicture', 'Another picture')
              : t('frameLineComposer.choosePicture', 'Choose a picture')}
        </Button>
        {pictures[name] && (
          <IconButton
            variant="quiet"
            size="sm"
            icon={X}
            label={t('frameLineComposer.removePicture', 'Remove {name}', { name: label })}
            onClick={() => remove(name)}
          />
        )}
      </span>
      <ToggleSwitch
        aria-label={t('frameLineComposer.showOnLeader', '{name} on the leader', { name: label })}
        checked={isShown}
        onChange={onToggle}
      />
      <FileInput
        ref={input}
        label={label}
        accept={pictureFiles}
        onChoose={(file) => void choose(name, file)}
      />
      {problem?.name === name && <InlineErrorMessage message={problem.text} />}
    </div>
  )
}
