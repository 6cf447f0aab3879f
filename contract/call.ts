import { z } from 'zod'
import { MOST_MONEY } from './money'

/** What every call comes back with: `data` is known to be there once `code` is 1. */
export type Reply<Data, Special extends number = never, SpecialData = undefined>
  = | { code: 1, msg: string, data: Data }
    | { code: 0 | 401 | 488, msg?: string, data?: undefined, /** Set by the phone: no answer came. */ lost?: true, /** What was asked for is there no more; a mere refusal leaves that open. */ isGone?: true, /** The server was in trouble: what it couldn't do now, it may do later. */ isPassing?: true }
    | ([Special] extends [never] ? never : { code: Special, msg?: string, data: SpecialData })

/** Stands beside `data` when the token that came along opens no session any more, and a stranger's answer was given. */
export interface OverMark { isOver?: true }

/** One action of the server: the fields it takes, the data it answers, and the codes of its own beside 1 and 0 with what they carry. */
export interface Call<Fields extends z.ZodRawShape = z.ZodRawShape, Data = unknown, Special extends number = number, SpecialData = unknown> {
  fields: z.ZodObject<Fields>
  answer?: { data: Data, special: Special, specialData: SpecialData }
}

export function call<Fields extends z.ZodRawShape>(fields: Fields) {
  return {
    answers: <Data, Special extends number = never, SpecialData = undefined>(): Call<Fields, Data, Special, SpecialData> => ({ fields: z.object(fields) }),
  }
}

export type FieldsOf<C> = C extends Call<infer Fields, any, any, any> ? z.input<z.ZodObject<Fields>> : never
export type InputOf<C> = C extends Call<infer Fields, any, any, any> ? z.output<z.ZodObject<Fields>> : never
export type DataOf<C> = C extends Call<any, infer Data, any, any> ? Data : never
export type ReplyOf<C> = C extends Call<any, infer Data, infer Special, infer SpecialData> ? Reply<Data, Special, SpecialData> : never

// Field kinds that most calls share. Pages hand over what they have, texts from a URL included.

/** Texts of the database can't hold a zero byte. */
export const isStorable = (text: string) => !text.includes('\0')

/** A record's id: a number or its text; the server works with the number, which must fit its columns. */
export const id = z.union([z.number().int(), z.string().regex(/^-?\d+$/).transform(Number)]).refine(value => Math.abs(value) < 2 ** 31)
/** 1 sets, 0 clears. */
export const toggle = z.union([z.literal(1), z.literal(0), z.literal('1'), z.literal('0'), z.boolean()]).transform(value => Number(value) as 0 | 1)
/** Lists count their pages from 1. */
export const page = id.refine(value => value > 0).optional()
export const search = z.string().max(200).optional()
/** Made by the phone for one thing that it sends: sent again, because the answer was lost, it stays one. */
export const sendKey = z.string().min(8).max(40).refine(isStorable).optional()
/** What the changed fields of a stored record were before. Where others have changed the same since, nothing is stored, and code 6 says so. */
export const before = <Shape extends z.ZodRawShape>(model: z.ZodObject<Shape>) => model.partial().optional().catch(undefined)
/** A text without a limit of its own. */
export const text = z.string().max(10_000)
export const number = z.union([z.number(), z.string().regex(/^-?\d+(\.\d+)?$/).transform(Number)])
const yuan = z.union([z.number(), z.string().max(40)]).transform(yuan => Math.round(Number((Number(yuan) * 100).toPrecision(15))) / 100)
const isPayable = (yuan: number) => yuan >= 0 && yuan <= MOST_MONEY
/** An amount of yuan as a number or as it was typed ("12." is 12), in whole cents and above nothing. */
export const money = yuan.refine(yuan => yuan > 0 && isPayable(yuan), '请输入正确的金额')
/** The same where nothing may have been spent: an empty text is 0. */
export const moneyOrNone = yuan.refine(isPayable, '请输入正确的金额')
export const latitude = number.refine(degrees => Math.abs(degrees) <= 90, '纬度有误')
export const longitude = number.refine(degrees => Math.abs(degrees) <= 180, '经度有误')
/** "<latitude>,<longitude>" */
export const pair = z.string().regex(/^-?\d+(\.\d+)?,-?\d+(\.\d+)?$/).refine((value) => {
  const [lat, lng] = value.split(',').map(Number)
  return Math.abs(lat!) <= 90 && Math.abs(lng!) <= 180
}, '坐标有误')

/** Whether a record has come with all of its fields. */
export function isWhole<Fields extends z.ZodRawShape>(whole: z.ZodObject<Fields>, sent: object): sent is z.output<z.ZodObject<Fields>> {
  return Object.keys(whole.shape).every(name => name in sent)
}
