/** The select "事务类型" of the lists whose documents go through approval. */
import { shallowRef } from 'vue'
import { taskScopes } from '@/logic/tavosys'
import type { Field, Form } from '@/kit'

const select = { name: 'SWLX', label: '事务类型', kind: 'select' } as const

/** The user's own scopes, with the first one selected. */
export function scopeField(name: string = select.name): Field {
  const options = taskScopes()
  return { ...select, name, options, value: options[0]?.[0] }
}

/** For lists that ask a parameter first: the select is empty until `offer` fills it and selects the first scope. */
export function lateScopes() {
  const scopes = shallowRef<[string, string][]>([])
  return {
    field: { ...select, options: () => scopes.value } satisfies Field,
    offer(form: Form, offered = taskScopes()) {
      scopes.value = offered
      form.set(select.name, offered[0]?.[0] ?? '')
    },
  }
}
