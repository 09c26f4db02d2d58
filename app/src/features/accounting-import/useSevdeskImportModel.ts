import { useEffect, useRef, useState } from 'react'
import {
  type ImportFile,
  type ImportPlan,
  knownCategories,
  knownMapping,
  planImport,
  rememberCategories,
  rememberMapping,
  runImport,
} from '@/core/accounting-import'
import {
  categoriesIn,
  detectFileType,
  type ImportBatch,
  isQuoteHeader,
  parseSevdeskCsv,
  resolveMapping,
  type SevdeskFile,
  type SevdeskMapping,
} from '@/data/accounting/import'
import { reportError } from '@/shared/services/logger'
import { readTextFile } from '@/shared/utils/io/readTextFile'

type Step = 'file' | 'columns' | 'categories' | 'preview' | 'result'
export type ImportFault = 'empty' | 'unreadable' | 'tooLarge' | 'notSaved'

const largestFile = 25_000_000
const previewBatch = 'preview'

/** The way of one file into the books, from its choice to what it has brought. */
export function useSevdeskImportModel() {
  const [step, setStep] = useState<Step>('file')
  const [given, setGiven] = useState<ImportFile | null>(null)
  const [plan, setPlan] = useState<ImportPlan | null>(null)
  const [batch, setBatch] = useState<ImportBatch | null>(null)
  const [fault, setFault] = useState<ImportFault | null>(null)
  const [progress, setProgress] = useState<number | null>(null)
  const reading = useRef(new AbortController())
  useEffect(() => () => reading.current.abort(), [])

  const begin = (): AbortSignal => {
    reading.current.abort()
    reading.current = new AbortController()
    setFault(null)
    return reading.current.signal
  }
  const take = async (file: File) => {
    const signal = begin()
    try {
      if (file.size > largestFile) return setFault('tooLarge')
      const table = parseSevdeskCsv(await readTextFile(file))
      if (signal.aborted) return
      if (!table.rows.length) return setFault('empty')
      const type = isQuoteHeader(table.header)
        ? 'quotes'
        : (detectFileType(table.header).fileType ?? 'invoices')
      const mapping = knownMapping(type, table.header) ?? resolveMapping(type, table.header).mapping
      setGiven({ file: type, table, mapping, categories: knownCategories() })
      setStep('columns')
    } catch (error) {
      reportError({ message: 'An export could not be read', error, source: 'useSevdeskImportModel' })
      if (!signal.aborted) setFault('unreadable')
    }
  }
  const edit = (changes: Partial<ImportFile>) => setGiven((now) => now && { ...now, ...changes })
  const chooseFile = (file: SevdeskFile) =>
    given && edit({ file, mapping: resolveMapping(file, given.table.header).mapping })
  const chooseColumn = (field: string, column: number) => {
    if (!given) return
    const { [field]: _, ...others } = given.mapping
    const free = Object.entries(others).filter(([, taken]) => taken !== column)
    const mapping: SevdeskMapping = Object.fromEntries(
      column < 0 ? Object.entries(others) : [...free, [field, column]],
    )
    edit({ mapping })
  }
  const preview = async (file: ImportFile) => {
    const signal = begin()
    setPlan(null)
    setStep('preview')
    try {
      const found = await planImport(file, previewBatch, signal)
      if (!signal.aborted) setPlan(found)
    } catch (error) {
      if (signal.aborted) return
      reportError({ message: 'An export could not be read', error, source: 'useSevdeskImportModel' })
      setFault('unreadable')
      setStep('file')
    }
  }
  const names = given?.file === 'expenses' ? categoriesIn(given.table, given.mapping) : []
  const next = () => {
    if (!given) return
    if (step === 'columns') {
      const { file, table, mapping } = given
      rememberMapping(file, table.header, mapping)
      if (names.length) return setStep('categories')
    } else rememberCategories(given.categories)
    void preview(given)
  }
  const back = () =>
    setStep(step === 'preview' && names.length ? 'categories' : step === 'columns' ? 'file' : 'columns')
  const save = async () => {
    if (!given) return
    setFault(null)
    setProgress(0)
    try {
      const done = await runImport(given, setProgress)
      setBatch(done.batch)
      setPlan(done.plan)
      setStep('result')
    } catch (error) {
      reportError({ message: 'An import stopped', error, source: 'useSevdeskImportModel' })
      setFault('notSaved')
    } finally {
      setProgress(null)
    }
  }
  const restart = () => {
    begin()
    setStep('file')
  }
  return {
    step,
    given,
    plan,
    batch,
    fault,
    progress,
    names,
    take,
    edit,
    chooseFile,
    chooseColumn,
    next,
    back,
    save,
    restart,
  }
}

export type SevdeskImportModel = ReturnType<typeof useSevdeskImportModel>
