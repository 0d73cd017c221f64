import { useStore } from 'zustand';
import { useAuth } from '@/state/auth';
import type { MusicForm } from '../form/form';
import { type MusicPageStore, musicPageStore } from './musicPageStore';

export const useMusicPageStore = () => musicPageStore(useAuth().user?.id ?? '');

/** Components take only the slice that they show, so that typing renders one field and not the page. */
export const useMusicPage = <Slice>(selector: (state: MusicPageStore) => Slice): Slice =>
  useStore(useMusicPageStore(), selector);

export const useForm = <Slice>(selector: (form: MusicForm) => Slice): Slice =>
  useMusicPage(({ form }) => selector(form));

export const useField = <Field extends keyof MusicForm>(field: Field): MusicForm[Field] =>
  useForm((form) => form[field]);

export const useActions = () => useMusicPage(({ actions }) => actions);
