/** Only hashes of passwords are kept. A user who has set none has the demo's. */
import { scryptSync } from 'node:crypto'
import { refuse, type Application, type Row } from './app'

const hash = (userId: string, password: string) => scryptSync(password, userId, 32, { N: 1024 }).toString('hex')
/** Passwords travel as the Base64 text of user id, "@&" and password. */
function sentPassword(userId: string, text: unknown) {
  const [id, ...rest] = Buffer.from(String(text), 'base64').toString('utf8').split('@&')
  return id === userId ? rest.join('@&') : undefined
}

/** `sent` is a password text as clients send it. */
export function checkPassword(app: Application, user: Row, sent: unknown) {
  const typed = sentPassword(user.USRID, sent)
  return typed !== undefined && hash(user.USRID, typed) === (user.HASH ?? hash(user.USRID, app.demoPassword))
}
export function setPassword(user: Row, sent: unknown) {
  const typed = sentPassword(user.USRID, sent)
  if (!typed?.trim()) refuse('新密码不能为空！')
  user.HASH = hash(user.USRID, typed)
}
