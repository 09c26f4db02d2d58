-- Who runs this installation reads reports of crashes as those of faults, and deletes them once they are settled.
grant select, delete on public.crash_reports to authenticated;
create policy "administrators" on public.crash_reports to authenticated using ((select private.is_admin()));
