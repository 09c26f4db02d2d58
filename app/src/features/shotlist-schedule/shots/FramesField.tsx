/*
 * Shows the frames of a shot and takes new ones from the file picker, from a drop or from the
 * clipboard. All three ways lead to `add`, which has the files read by `useFrames` and then
 * appends the results. The list belongs to the parent, and changes are passed as functions on its
 * current value, so that pictures finishing at different times don't overwrite each other. While
 * files are being read, `HoldForm` is rendered within the form.
 */
import { ImagePlus, X } from 'lucide-react'
import { use, useEffect, useEffectEvent, useRef } from 'react'
import type { MediaAsset } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { Button, FileInput, IconButton, pictureFiles } from '@/shared/components'
import { HoldForm } from '@/shared/components/HoldForm'
import { StoredPicture } from '@/shared/components/StoredPicture'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useFrames } from './useFrames'
import './FramesField.css'

interface FramesFieldProps {
  frames: readonly MediaAsset[]
  /** Pictures take a while to save: the frames may be others by then. */
  onChange: (change: (frames: readonly MediaAsset[]) => MediaAsset[]) => void
}

/** The storyboard of a shot. The first frame stands for it in lists and on paper. */
export function FramesField({ frames, onChange }: FramesFieldProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  const { isBusy, read } = useFrames()
  const add = async (files: readonly File[]) => {
    const added = await read(files)
    // If nothing came of the files, the parent isn't called and the form stays unchanged.
    if (added.length) onChange((all) => [...all, ...added])
  }
  const field = useRef<HTMLFieldSetElement>(null)
  const isLocked = use(ReadOnly)
  // An effect event sees the current `isLocked` and `add`, although the listener is registered
  // just once.
  const paste = useEffectEvent((event: ClipboardEvent) => {
    const files = [...(event.clipboardData?.files ?? [])]
    // Firefox sends the event to where the text selection stands, and not to what has the keys.
    if (files.length && !isLocked && field.current?.contains(document.activeElement)) void add(files)
  })
  // The paste is heard on the document and sorted out above by focus: it counts only while the
  // focus is within this field, so other fields keep their own pastes.
  useEffect(() => {
    const listener = (event: ClipboardEvent) => paste(event)
    document.addEventListener('paste', listener)
    return () => document.removeEventListener('paste', listener)
  }, [])
  // Pressing a picture puts it first: in a, b, c, a press on c gives c, a, b. The first one has
  // nothing to gain, so its button is disabled. Frames are found by id and not by place, as the
  // list may have changed since it was drawn.
  return (
    <fieldset
      className="frames-field"
      disabled={isLocked}
      onDragOver={(event) => event.preventDefault()}
      onDrop={(event) => {
        // Otherwise the browser would open the dropped picture in place of the page.
        event.preventDefault()
        void add([...event.dataTransfer.files])
      }}
      ref={field}
    >
      <legend>{t('preproduction.frames.title', 'Storyboard')}</legend>
      {frames.map((frame, index) => (
        <figure key={frame.id}>
          <button
            type="button"
            title={index ? t('preproduction.frames.first', 'Put first') : undefined}
            disabled={!index}
            onClick={() => onChange((all) => [frame, ...all.filter(({ id }) => id !== frame.id)])}
          >
            <StoredPicture
              src={frame.url}
              alt={t('preproduction.frames.alt', 'Frame {number}', { number: index + 1 })}
            />
          </button>
          <IconButton
            data-edits
            icon={X}
            size="sm"
            label={t('preproduction.frames.remove', 'Remove frame {number}', { number: index + 1 })}
            onClick={() => onChange((all) => all.filter(({ id }) => id !== frame.id))}
          />
        </figure>
      ))}
      <Button data-edits icon={ImagePlus} busy={isBusy} onClick={() => input.current?.click()}>
        {t('preproduction.frames.choose', 'Add picture')}
      </Button>
      {isBusy && <HoldForm />}
      <FileInput
        ref={input}
        label={t('preproduction.frames.title', 'Storyboard')}
        accept={pictureFiles}
        multiple
        onChoose={(_first, all) => void add(all)}
      />
    </fieldset>
  )
}
