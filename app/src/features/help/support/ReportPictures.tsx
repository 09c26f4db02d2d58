/*
 * Lets somebody attach pictures to a report and remove them again. Chosen files are shrunk to JPEG
 * one after the other and become data URLs, which serve both as preview and as what the parent
 * keeps.
 */
import { ImagePlus, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import type { BugReport } from '@/data/bug-reports'
import type { Translate } from '@/i18n'
import { Button, FileInput, IconButton } from '@/shared/components'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { showToast } from '@/shared/services/showToast'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'

type Pictures = BugReport['screenshots']
const mostPictures = 3
const longEdge = 1280

interface ReportPicturesProps {
  pictures: Pictures
  /**
   * Takes a function from the old list to the new one, as a state setter does. Converting takes
   * time, and a list captured before it could bring back a picture removed meanwhile.
   */
  onChange: (change: (pictures: Pictures) => Pictures) => void
  t: Translate
}

/** Up to three pictures, made small enough for a mail. */
export function ReportPictures({ pictures, onChange, t }: ReportPicturesProps) {
  const input = useRef<HTMLInputElement>(null)
  const [isBusy, setIsBusy] = useState(false)
  async function add(files: readonly File[]) {
    setIsBusy(true)
    // Takes as many files as there are free places: with two pictures there and four files chosen,
    // slice(0, 1) keeps the first. Awaiting them in turn keeps the order of choice.
    for (const file of files.slice(0, mostPictures - pictures.length)) {
      try {
        const data = await readBlobAsDataUrl(await convertToJpeg(file, longEdge))
        onChange((before) => [...before, { name: file.name, data }])
      } catch {
        // The try is inside the loop, so an unreadable file costs one message and the next ones
        // are still added.
        showToast({
          type: 'error',
          message: t('help.support.noPicture', '{name} can’t be read as a picture.', { name: file.name }),
        })
      }
    }
    // Reached after failures too, since the catch above swallows them; otherwise the button would
    // stay busy.
    setIsBusy(false)
  }
  const label = t('help.support.addPicture', 'Add picture')
  return (
    <div className="support-pictures">
      {pictures.map((picture) => (
        <figure key={picture.data}>
          <img src={picture.data} alt={picture.name} />
          <IconButton
            icon={Trash2}
            size="sm"
            label={t('help.support.removePicture', 'Remove {name}', { name: picture.name })}
            onClick={() => onChange((before) => before.filter((each) => each !== picture))}
          />
        </figure>
      ))}
      {pictures.length < mostPictures && (
        <Button icon={ImagePlus} busy={isBusy} onClick={() => input.current?.click()}>
          {label}
        </Button>
      )}
      <FileInput
        ref={input}
        label={label}
        accept="image/*"
        multiple
        onChoose={(_, files) => void add(files)}
      />
    </div>
  )
}
