/*
 * Decodes the HEIC bytes in `workerData` and posts the pixels back, transferring their buffer
 * uncopied.
 */
import { parentPort, workerData } from 'node:worker_threads'
import decode from 'heic-decode'

decode({ buffer: workerData }).then(({ width, height, data }) => parentPort.postMessage({ width, height, data }, [data.buffer]))
