import type { Field } from '@/kit'

/** A point picked on the map: its text is the field `MAPDZ`, and its degrees go to the form's members of these names. */
export const positionField = (label: string, longitude: string, latitude: string): Field => ({
  name: 'MAPDZ',
  label,
  pick: ['html/pub/selposition'],
  picked({ MAPJD, MAPWD, MAPDZ }, form) {
    form.setAll({ MAPDZ, [longitude]: MAPJD, [latitude]: MAPWD })
  },
})
