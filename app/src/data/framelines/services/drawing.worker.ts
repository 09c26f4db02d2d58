import { expose } from 'comlink'
import * as jobs from './drawingJobs'

expose(jobs)
