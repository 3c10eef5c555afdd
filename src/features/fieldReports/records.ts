/** The user's own check-ins and position reports. */
import { getCurUser } from '@/logic/records'
import { tavopub } from '@/logic/tavopub'
import { textOf } from '@/logic/values'
import { useList } from '@/kit'

/** The request's members begin with `letters`, and the captions of the dates with `verb`. */
export const useOwnRecords = (operation: string, key: string, letters: string, verb: string) =>
  useList({
    operation,
    key,
    order: `PAGEINDEX PAGESIZE ${letters}RQB ${letters}RQE ${letters}USERID`,
    members: { [`${letters}USERID`]: getCurUser().userid },
    query: [
      { name: `${letters}RQB`, label: `${verb}日期始`, kind: 'date', placeholder: '请输入' },
      { name: `${letters}RQE`, label: `${verb}日期至`, kind: 'date', placeholder: '请输入' },
    ],
    endText: '没有更多数据了',
  })

export const withWeekday = (time: unknown) => (time ? `${time} ${tavopub.getWeek(textOf(time))}` : '')
