import { isRecord } from '@/utils/records';

export type UserRole = 'customer' | 'provider' | 'provider_staff';

/** The signed-in person as the service returned them. Fields that the app doesn't know are kept as they came. */
export type User = {
  id: string;
  /** Null for a role that this version of the app doesn't know: such an account has no home here. */
  role: UserRole | null;
  firstName?: string | null;
  lastName?: string | null;
  phone?: string | null;
  email?: string | null;
  avatarUrl?: string | null;
};

/** The answer that every way of signing in ends with. */
export type SignInSession = {
  accessToken: string;
  refreshToken: string;
  user: User;
  isNewUser: boolean;
};

export function readUserRole(value: unknown): UserRole | null {
  return value === 'customer' || value === 'provider' || value === 'provider_staff' ? value : null;
}

/** Absent and null differ: only a first name that the service holds as empty sends a customer to the name step. */
const text = (value: unknown) => (typeof value === 'string' || value === null ? value : undefined);

export function readUser(value: unknown): User | null {
  if (!isRecord(value)) return null;
  return {
    ...value,
    id: text(value.id) ?? '',
    role: readUserRole(value.role),
    firstName: text(value.firstName),
    lastName: text(value.lastName),
    phone: text(value.phone),
    email: text(value.email),
    avatarUrl: text(value.avatarUrl),
  };
}
