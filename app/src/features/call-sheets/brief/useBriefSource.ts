import { useEffect, useState } from 'react'
import { extractTextFromPdf } from '@/data/pdf'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { useTranslation } from '@/i18n'
import { isEqual } from '@/shared/utils/difference'

type Source = NonNullable<ShootDayBrief['source']>

/** Much more is no call sheet, and would make the project heavy. */
const longest = 60_000

/** The call sheet beside the form: pasted, or read from a file. */
export function useBriefSource(known: Source | undefined, file: File | null) {
  const { t } = useTranslation()
  const [own, setSource] = useState<Source | null>(null)
  const source = own ?? known ?? {}
  const [isReading, setIsReading] = useState(false)
  const [problem, setProblem] = useState('')

  const read = async (next: File) => {
    setIsReading(true)
    setProblem('')
    try {
      const isPdf = /\.pdf$/i.test(next.name) || next.type === 'application/pdf'
      const text = isPdf ? await extractTextFromPdf(await next.arrayBuffer()) : await next.text()
      setSource({ name: next.name, text: text.slice(0, longest) })
    } catch (error) {
      setSource({ name: next.name })
      setProblem(
        (error as Error).message === 'PDF_NO_TEXT'
          ? t(
              'callSheets.brief.import.noText',
              'This PDF is a picture without text. Type the brief beside the paper.',
            )
          : t('callSheets.brief.import.unreadable', 'This file could not be read. Paste its text instead.'),
      )
    }
    setIsReading(false)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies(read): reads each file once
  useEffect(() => {
    if (file) void read(file)
  }, [file])
  return {
    source,
    /** Somebody has put another one here than the brief has. */
    isOther: own !== null && !isEqual(own, known ?? {}),
    isReading,
    problem,
    read: (next: File) => void read(next),
    setText: (text: string) => setSource({ ...source, text: text.slice(0, longest) }),
  }
}
