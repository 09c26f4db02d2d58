/*
 * Shows the import one step at a time: the model names the current step, the matching component is
 * drawn, and it gets the whole model to read from and move on with.
 */
import { CategoriesStep } from './steps/CategoriesStep'
import { ColumnsStep } from './steps/ColumnsStep'
import { FileStep } from './steps/FileStep'
import { PreviewStep } from './steps/PreviewStep'
import { ResultStep } from './steps/ResultStep'
import { useSevdeskImportModel } from './useSevdeskImportModel'

/**
 * The keys are the step names of the model, so a new step needs an entry here.
 */
const steps = {
  file: FileStep,
  columns: ColumnsStep,
  categories: CategoriesStep,
  preview: PreviewStep,
  result: ResultStep,
}

/** Brings along what somebody has written in another accounting program. */
export default function SevdeskImportPage() {
  const model = useSevdeskImportModel()
  const Step = steps[model.step]
  return <Step model={model} />
}
