/*
 * Offers the functions of copyJobs to the page through comlink.
 */
import { expose } from 'comlink'
import * as jobs from './copyJobs'

expose(jobs)
