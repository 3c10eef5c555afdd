/** Form posts, uploads with progress, and the network's state. */
export interface HttpRequest {
  url: string
  body: URLSearchParams | FormData
  /** milliseconds */
  timeout: number
  onProgress?: (share: number) => void
}
export interface HttpResponse {
  status: number
  text: string
}

export class HttpFailure extends Error {
  constructor(
    readonly kind: 'timeout' | 'abort' | 'error',
    message: string,
  ) {
    super(message)
  }
}

function send({ url, body, timeout, onProgress }: HttpRequest): Promise<HttpResponse> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    const fail = (kind: HttpFailure['kind'], text: string) => () => reject(new HttpFailure(kind, text))
    request.open('POST', url)
    request.timeout = timeout
    request.onload = () => resolve({ status: request.status, text: request.responseText })
    request.onerror = fail('error', '无法连接服务器')
    request.ontimeout = fail('timeout', '超时')
    request.onabort = fail('abort', '中断')
    if (onProgress) request.upload.onprogress = ({ loaded, total }) => onProgress(loaded / total)
    request.send(body)
  })
}

/** The JSON at an address, for services that aren't the application server. */
async function read(url: string): Promise<any> {
  const late = new AbortController()
  const timer = setTimeout(() => late.abort(), 10_000)
  try {
    return await (await fetch(url, { signal: late.signal })).json()
  } finally {
    clearTimeout(timer)
  }
}

/** What carries requests, and whether there is a network; tests put their own in place. */
export const network = {
  send,
  read,
  online: () => navigator.onLine,
}
