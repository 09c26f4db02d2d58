/*
 * Runs readScriptPdf in a worker, where comlink makes it callable from outside.
 */
import { expose } from 'comlink'
import { readScriptPdf } from './readScriptPdf'

const jobs = { readScriptPdf }
export type ScriptPdfJobs = typeof jobs
expose(jobs)
