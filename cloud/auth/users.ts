import type { Queries } from '../contract';

export interface UserRow {
  id: string;
  email: string | null;
  phone: string | null;
  encrypted_password: string | null;
  email_confirmed_at: Date | null;
  phone_confirmed_at: Date | null;
  last_sign_in_at: Date | null;
  raw_app_meta_data: Record<string, unknown>;
  raw_user_meta_data: Record<string, unknown>;
  created_at: Date;
  updated_at: Date;
}

export type Identifier = { email: string } | { phone: string };

export function findUser(rows: Queries, by: Identifier | { id: string }): Promise<UserRow | null> {
  const [column, value] = Object.entries(by)[0] as ['email' | 'phone' | 'id', string];
  return rows.one<UserRow>(`select * from auth.users where ${column} = $1`, [value]);
}

/** The user in the format that the client stores with its session. */
export function userRecord(row: UserRow) {
  return {
    id: row.id,
    aud: 'authenticated',
    role: 'authenticated',
    email: row.email ?? '',
    phone: row.phone ?? '',
    email_confirmed_at: row.email_confirmed_at,
    phone_confirmed_at: row.phone_confirmed_at,
    last_sign_in_at: row.last_sign_in_at,
    app_metadata: row.raw_app_meta_data,
    user_metadata: row.raw_user_meta_data,
    identities: [{ user_id: row.id, provider: row.email ? 'email' : 'phone' }],
    created_at: row.created_at,
    updated_at: row.updated_at,
  };
}

export const isConfirmed = (row: UserRow) => Boolean(row.email_confirmed_at ?? row.phone_confirmed_at);

export const emailOf = (text: string) => text.trim().toLowerCase();

/** Digits only; mainland numbers are the same with and without their country code. */
export const phoneOf = (text: string) => text.replace(/\D/g, '').replace(/^(?:00)?86(?=1\d{10}$)/, '');
