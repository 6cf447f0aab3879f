export { request, setTransport } from './http'
export type { HttpAnswer, HttpCall, RequestOptions, Transport } from './http'
