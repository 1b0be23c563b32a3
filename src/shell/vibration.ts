const MS = { short: 15, long: 400 }

export const vibrate = (length: keyof typeof MS = 'long') => void navigator.vibrate?.(MS[length])
